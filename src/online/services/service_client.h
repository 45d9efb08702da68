#pragma once

#include <optional>
#include <stop_token>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/task/task.h"
#include "online/platform/http/http_client.h"
#include "online/services/api_exception.h"
#include "online/services/message_text.h"
#include "online/services/operation.h"

// What differs between the clients of the services. All texts must be string literals.
struct CallPolicy {
    std::string_view package;  // Errors about unreadable replies put this before the name of the reply's type.
    JsonDialect dialect = WireJson;
    std::string_view badRequest = "Bad Request";
    std::string_view serverError = "Server Error";
    std::string_view responseLog;  // If set, logged with the status of every response.

    // If not 0, a call without a network fails with this error and text.
    int offlineError = 0;
    std::string_view offlineMessage;
};

// A base class for clients of the services. Each operation is one line in the client's header:
//
//     auto UtcNowAsync(std::stop_token stop = {}) const { return Call(TimeApi::UtcNow, stop); }
//
// One source file for each client must include service_call.h, or the linker reports Call as undefined. Calls never
// throw. They may outlive their ServiceClient, but not its HttpClient.
class ServiceClient {
public:
    // If `baseUrl` is empty, paths are relative to the HTTP client's server.
    ServiceClient(std::string baseUrl, HttpClient& http, const CallPolicy& policy)
        : BaseUrl(std::move(baseUrl)), _http(http), _policy(policy) {}

    template <typename Reply>
    Task<ApiResult<Reply>> Call(const Operation<Nothing, Reply>& operation, std::stop_token stop = {}) const {
        return Call(operation, Nothing(), Nothing(), std::move(stop));
    }
    template <typename Request, typename Reply>
    Task<ApiResult<Reply>> Call(const Operation<Request, Reply>& operation, const std::type_identity_t<Request>& body,
                                std::stop_token stop = {}) const {
        return Call(operation, Nothing(), body, std::move(stop));
    }
    template <typename Reply, typename Query>
    requires(!std::is_same_v<Query, Nothing>) Task<ApiResult<Reply>> Call(
        const Operation<Nothing, Reply, Query>& operation, const std::type_identity_t<Query>& query,
        std::stop_token stop = {})
    const { return Call(operation, query, Nothing(), std::move(stop)); }
    template <typename Request, typename Reply, typename Query>
    [[gnu::used]] Task<ApiResult<Reply>> Call(const Operation<Request, Reply, Query>& operation,
                                              const std::type_identity_t<Query>& query,
                                              const std::type_identity_t<Request>& body,
                                              std::stop_token stop = {}) const;

    HttpClient& Http() const { return _http; }

    std::string BaseUrl;
    bool EnableRequestCompression = false;  // For bodies of at least 800 characters.

private:
    HttpRequest MakeRequest(const OperationInfo& operation, std::string_view query, std::optional<std::string> body,
                            bool hasReply) const;
    Task<ApiResult<HttpResponse>> Send(OperationInfo operation, HttpRequest request, std::stop_token stop) const;
    static Errors::ApiException FailureOf(const HttpResponse& response, const OperationInfo& operation,
                                          const CallPolicy& policy);

    template <typename Reply>
    static Task<ApiResult<Reply>> AwaitReply(Task<ApiResult<HttpResponse>> sent, CallPolicy policy);
    template <typename T>
    static ApiResult<T> ReadObjectResponse(const HttpResponse& response, JsonDialect dialect, std::string_view package);
    static Errors::ApiException NoObject(const HttpResponse& response);
    static Errors::ApiException Undecodable(const HttpResponse& response, std::string_view type, std::string why);

    HttpClient& _http;
    CallPolicy _policy;
};
