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

// What the clients of different services differ in. Its texts are literals.
struct CallPolicy {
    std::string_view package;  // Stands before the name of a message that cannot be read.
    JsonDialect dialect = WireJson;
    std::string_view badRequest = "Bad Request";
    std::string_view serverError = "Server Error";
    std::string_view responseLog;  // Unless empty, logged with the status name of each response.

    // Unless 0, a call without network fails as though the service had refused it with this error and text.
    int offlineError = 0;
    std::string_view offlineMessage;
};

// Base of the clients of all services. Each of their operations is one line in the client's header:
//
//     auto UtcNowAsync(std::stop_token stop = {}) const { return Call(TimeApi::UtcNow, stop); }
//
// The work behind that line is dear to compile, so it stands in service_call.h. Include that in one source file after
// the client, or the linker misses ServiceClient::Call.
//
// A call is never repeated, and fails only through its result. It takes all that it needs when it is made, the
// player's token too, and may outlive its client.
class ServiceClient {
public:
    // With an empty `baseUrl` the paths lie on the HTTP client's own server.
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
    bool EnableRequestCompression = false;  // Of bodies of 800 characters and more.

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
