#pragma once

#include <optional>
#include <string>
#include <utility>

#include "online/services/message_text.h"
#include "online/services/service_client.h"

// The implementation of ServiceClient's calls. Include it in one source file for each client.

template <typename Request, typename Reply, typename Query>
Task<ApiResult<Reply>> ServiceClient::Call(const Operation<Request, Reply, Query>& operation,
                                           const std::type_identity_t<Query>& query,
                                           const std::type_identity_t<Request>& body, std::stop_token stop) const {
    std::optional<std::string> json;
    if constexpr (!std::is_same_v<Request, Nothing>) json = WriteJson(body, _policy.dialect);
    HttpRequest request = MakeRequest(operation, QueryString(query), std::move(json), !std::is_same_v<Reply, Nothing>);
    return AwaitReply<Reply>(Send(operation, std::move(request), std::move(stop)), _policy);
}

template <typename Reply>
Task<ApiResult<Reply>> ServiceClient::AwaitReply(Task<ApiResult<HttpResponse>> sent,
                                                 [[maybe_unused]] CallPolicy policy) {
    ApiResult<HttpResponse> response = co_await std::move(sent);
    if (!response.IsOk()) co_return std::move(response.Error());
    if constexpr (std::is_same_v<Reply, Nothing>) {
        co_return Nothing();
    } else {
        co_return ReadObjectResponse<Reply>(response.Data(), policy.dialect, policy.package);
    }
}

template <typename T>
ApiResult<T> ServiceClient::ReadObjectResponse(const HttpResponse& response, JsonDialect dialect,
                                               std::string_view package) {
    try {
        if (std::optional<T> message = ReadMessage<T>(response.body, dialect)) return std::move(*message);
        if constexpr (std::is_scalar_v<T>) throw JsonError("no value");
        return NoObject(response);
    } catch (const JsonError& error) {
        return Undecodable(response, MessageName<T>(package), error.what());
    }
}
