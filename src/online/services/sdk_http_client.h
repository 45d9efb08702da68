#pragma once

#include <chrono>
#include <exception>
#include <optional>
#include <string>
#include <utility>

#include "engine/base/scope.h"
#include "online/services/rpc_client.h"

// `E` is int or an enum based on it.
template <typename T, typename E>
struct HttpResult {
    bool Ok = false;
    E ErrorCode{};
    T Data{};
};

// The body of the response to a refused POST.
template <typename E>
struct HttpError {
    E errorCode{};
    std::string message;
    bool ok = false;
    RECORD(HttpError, errorCode, message, ok)
};

// An RPC client for one endpoint. Its posts return an error code instead of throwing.
class PandrelSdkHttpClient {
public:
    // Codes that don't come from the service.
    static constexpr int Unexpected = 10003, NoNetwork = 10005, TimedOut = 10006, ServiceUnavailable = 10007;

    // Throws std::invalid_argument if `endpoint` is not an http or https address. Ignores its path.
    PandrelSdkHttpClient(Scope& app, const std::string& endpoint, bool enableCustomDNSResolver,
                         CertificateValidationPolicy policy);

    // `path` must begin with "/".
    template <typename T, typename E, typename Arguments>
    Task<HttpResult<T, E>> Post(std::string path, Arguments arguments,
                                std::chrono::milliseconds ttl = std::chrono::seconds(15)) const {
        HttpResult<T, E> result{.ErrorCode = E(NoNetwork)};
        if (!Client.AsHttpClient().IsNetworkReachable()) co_return result;
        try {
            T reply = co_await Client.CallRpc<T>(path.erase(0, 1), std::move(arguments), ttl);
            result = {.Ok = true, .Data = std::move(reply)};
        } catch (const std::exception&) {
            result.ErrorCode = E(CodeOf(std::current_exception()));
        }
        co_return result;
    }

    template <typename T, typename E, typename Arguments>
    Task<HttpResult<T, E>> CallFunction(const std::string& name, Arguments arguments) const {
        return Post<T, E>("/functions/" + name, std::move(arguments));
    }

    // Reads the error in the response's body. Nullopt if the body is empty.
    static std::optional<HttpError<int>> HandleWebException(const RPCHttpRequestException& refusal);

    const RPCClient Client;

private:
    static int CodeOf(const std::exception_ptr& failure);
};
