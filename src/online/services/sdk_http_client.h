#pragma once

#include <chrono>
#include <exception>
#include <optional>
#include <string>
#include <utility>

#include "engine/base/scope.h"
#include "online/services/rpc_client.h"

// `E` is an int, or an enumeration over one.
template <typename T, typename E>
struct HttpResult {
    bool Ok = false;
    E ErrorCode{};
    T Data{};
};

// The body of a post that was refused.
template <typename E>
struct HttpError {
    E errorCode{};
    std::string message;
    bool ok = false;
    RECORD(HttpError, errorCode, message, ok)
};

// The RPC client for an endpoint, and posts through it that end in a code, never in an exception.
class PandrelSdkHttpClient {
public:
    // The codes that are not the service's.
    static constexpr int Unexpected = 10003, NoNetwork = 10005, TimedOut = 10006, ServiceUnavailable = 10007;

    // Throws std::invalid_argument when the endpoint is no http or https address. Its path does not count.
    PandrelSdkHttpClient(Scope& app, const std::string& endpoint, bool enableCustomDNSResolver,
                         CertificateValidationPolicy policy);

    // `path` begins with "/".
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

    // Nullopt for an empty body.
    static std::optional<HttpError<int>> HandleWebException(const RPCHttpRequestException& refusal);

    const RPCClient Client;

private:
    static int CodeOf(const std::exception_ptr& failure);
};
