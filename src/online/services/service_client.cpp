#include "online/services/service_client.h"

#include <fmt/format.h>

#include "engine/base/log.h"
#include "engine/text/bytes.h"
#include "engine/text/unicode.h"
#include "online/services/service_call.h"

namespace {

constexpr size_t ShortestCompressedBody = 800;

Errors::ApiException NetworkUnreachable() { return {"Network Unreachable", Errors::ApiException::NoNetwork}; }

}  // namespace

HttpRequest ServiceClient::MakeRequest(const OperationInfo& operation, std::string_view query,
                                       std::optional<std::string> body, bool hasReply) const {
    const std::string base = BaseUrl.substr(0, BaseUrl.find_last_not_of('/') + 1);
    HttpRequest request{.method = operation.method,
                        .url = fmt::format("{}{}{}", base, operation.path, query),
                        .concernsSession = operation.concernsSession,
                        .readsOnly = operation.readsOnly};
    if (hasReply) request.headers.Add("Accept", "application/json");
    request.headers.Add("Accept-Encoding", "gzip");

    if (body) {
        const bool compressed = EnableRequestCompression && ToUtf16(*body).size() >= ShortestCompressedBody;
        request.body = compressed ? Miscs::Gzip(*body) : std::move(*body);
        request.headers.Add("Content-Type", "application/json");
        if (compressed) request.headers.Add("Content-Encoding", "gzip");
    } else if (operation.method != HttpMethod::Get) {
        request.headers.Add("Content-Type", "application/json; charset=utf-8");
    }
    return request;
}

// Returns a response only if its status is 200.
Task<ApiResult<HttpResponse>> ServiceClient::Send(OperationInfo operation, HttpRequest request,
                                                  std::stop_token stop) const {
    const CallPolicy policy = _policy;  // The client may be gone after the wait.
    const bool offline = !_http.IsNetworkReachable();
    if (offline && policy.offlineError != 0) {
        const Errors::ErrorResponse refusal{policy.offlineError, std::string(policy.offlineMessage)};
        co_return Errors::ApiException(policy.badRequest, 400, std::nullopt, HttpHeaders(), refusal);
    }
    if (offline && operation.whenOffline == WhenOffline::Refuse) co_return NetworkUnreachable();

    HttpOutcome outcome = co_await _http.Send(std::move(request), std::move(stop));
    if (!outcome.IsOk()) {
        if (offline) co_return NetworkUnreachable();
        co_return Errors::ApiException("Error making api request", Errors::ApiException::SendFailed, std::nullopt,
                                       HttpHeaders(), outcome.Error());
    }
    HttpResponse& response = outcome.Data();
    if (!policy.responseLog.empty()) LogInfo("{}{}", policy.responseLog, HttpStatusName(response.status));
    if (response.status != 200) co_return FailureOf(response, operation, policy);
    co_return std::move(response);
}

Errors::ApiException ServiceClient::FailureOf(const HttpResponse& response, const OperationInfo& operation,
                                              const CallPolicy& policy) {
    const auto refusal = [&](std::string_view message) -> Errors::ApiException {
        auto body = ReadObjectResponse<Errors::ErrorResponse>(response, policy.dialect, "Pandrel.Services.Core.Errors");
        if (!body.IsOk()) return body.Error();
        return {message, response.status, "", response.headers, std::move(body.Data())};
    };
    if (response.status == 400) return refusal(policy.badRequest);
    if (response.status == 401) return refusal("Unauthorized");
    if (response.status == 404 && !operation.notFound.empty()) return refusal(operation.notFound);
    if (response.status == 500) return {policy.serverError, 500, response.body, response.headers};
    return {fmt::format("The HTTP status code of the response was not expected ({}).", response.status),
            response.status, response.body.empty() ? std::nullopt : std::optional(response.body), response.headers};
}

Errors::ApiException ServiceClient::NoObject(const HttpResponse& response) {
    return {"Response was null which was not expected.", response.status, "", response.headers};
}

Errors::ApiException ServiceClient::Undecodable(const HttpResponse& response, std::string_view type, std::string why) {
    return {fmt::format("Could not deserialize the response body stream as {}.", type), response.status, "",
            response.headers, HttpFailure{HttpFailure::Kind::Malformed, std::move(why)}};
}
