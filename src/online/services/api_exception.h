#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/base/result.h"
#include "online/platform/http/http_message.h"
#include "online/services/error_messages.h"

namespace Errors {

// Why a call to a service has failed. ServiceClient's calls return it instead of throwing it.
class ApiException : public std::runtime_error {
public:
    // These statuses mean that there is no response.
    static constexpr int NoNetwork = -100;
    static constexpr int SendFailed = -1;

    // A refusal with a reason, usually from the service.
    ApiException(std::string_view message, int statusCode, std::optional<std::string> response, HttpHeaders headers,
                 ErrorResponse result);

    // A failure for which the service has given no reason.
    ApiException(std::string_view message, int statusCode, std::optional<std::string> response = {},
                 HttpHeaders headers = {}, std::optional<HttpFailure> cause = {});

    bool FailedBy(HttpFailure::Kind kind) const { return Result.Exception && Result.Exception->kind == kind; }

    std::string ToString() const;

    int StatusCode;
    std::optional<std::string> Response;  // The body. Empty if the client has tried to parse it.
    HttpHeaders Headers;
    ErrorResponse Result;
    bool IsRefusal = false;  // Whether `Result` contains the reason for a refusal.
};

}  // namespace Errors

template <typename Reply = Nothing>
using ApiResult = Result<Reply, Errors::ApiException>;
