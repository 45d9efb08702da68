#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/base/result.h"
#include "online/platform/http/http_message.h"
#include "online/services/error_messages.h"

namespace Errors {

// Why a call of a service failed. It is handed over in a result; it is an exception only for code that passes it on.
class ApiException : public std::runtime_error {
public:
    // In place of a status, when no response came.
    static constexpr int NoNetwork = -100;
    static constexpr int SendFailed = -1;

    // The service has refused, and said why.
    ApiException(std::string_view message, int statusCode, std::optional<std::string> response, HttpHeaders headers,
                 ErrorResponse result);

    // Any other failure. `Result` is made up from the status and the cause.
    ApiException(std::string_view message, int statusCode, std::optional<std::string> response = {},
                 HttpHeaders headers = {}, std::optional<HttpFailure> cause = {});

    bool FailedBy(HttpFailure::Kind kind) const { return Result.Exception && Result.Exception->kind == kind; }

    std::string ToString() const;

    int StatusCode;
    std::optional<std::string> Response;  // The body, where it was not read as a message.
    HttpHeaders Headers;
    ErrorResponse Result;
    bool IsRefusal = false;  // `Result` is the service's own.
};

}  // namespace Errors

template <typename Reply = Nothing>
using ApiResult = Result<Reply, Errors::ApiException>;
