#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/base/result.h"
#include "online/platform/http/http_message.h"
#include "online/services/error_messages.h"

namespace Errors {

// Why a call to a service has failed. Calls return it in their result and don't throw it.
class ApiException : public std::runtime_error {
public:
    // Used as status if there is no response.
    static constexpr int NoNetwork = -100;
    static constexpr int SendFailed = -1;

    // The service has refused the call and given a reason.
    ApiException(std::string_view message, int statusCode, std::optional<std::string> response, HttpHeaders headers,
                 ErrorResponse result);

    // A failure for which the service has given no reason. Creates `Result` from the status and the cause.
    ApiException(std::string_view message, int statusCode, std::optional<std::string> response = {},
                 HttpHeaders headers = {}, std::optional<HttpFailure> cause = {});

    bool FailedBy(HttpFailure::Kind kind) const { return Result.Exception && Result.Exception->kind == kind; }

    std::string ToString() const;

    int StatusCode;
    std::optional<std::string> Response;  // The body, unless it was read as a message.
    HttpHeaders Headers;
    ErrorResponse Result;
    bool IsRefusal = false;  // Whether `Result` comes from the service.
};

}  // namespace Errors

template <typename Reply = Nothing>
using ApiResult = Result<Reply, Errors::ApiException>;
