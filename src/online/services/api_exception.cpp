/*
 * Builds the error that describes a failed call, with a message for the log and an ErrorResponse
 * for the caller. A refusal keeps the result it was given. For other failures, the second
 * constructor delegates to the first with an empty result and then derives the error code from the
 * status and the cause.
 */
#include "online/services/api_exception.h"

#include <fmt/format.h>

#include <utility>

#include "engine/text/numbers.h"

namespace {

// Cuts UTF-8 text only where a character begins, since continuation bytes have the form 10xxxxxx.
// With a count of 1, a two-byte character followed by "a" is cut at byte 2, not 1.
std::string_view FirstCharacters(std::string_view text, size_t count) {
    for (size_t at = 0; at < text.size(); ++at) {
        const bool beginsCharacter = (text[at] & 0xC0) != 0x80;
        if (beginsCharacter && count-- == 0) return text.substr(0, at);
    }
    return text;
}

std::string ComposeApiMessage(std::string_view message, int statusCode, const std::optional<std::string>& response) {
    return fmt::format("{}\n\nStatus: {}\nResponse: \n{}", message, statusCode,
                       response ? FirstCharacters(*response, 512) : "(null)");
}

int RecognizeLocalException(const HttpFailure& cause) {
    using Kind = HttpFailure::Kind;
    if (cause.kind == Kind::Untrusted) return CommonErrorCodes::NETWORK_UNTRUSTED;
    if (cause.kind == Kind::Timeout || cause.kind == Kind::Cancelled) return CommonErrorCodes::NETWORK_TIMEOUT;
    return CommonErrorCodes::NETWORK_UNREACHABLE;
}

int RetryAfterSeconds(const HttpHeaders& headers) {
    // Applies if the response has no Retry-After header.
    int seconds = 10;
    if (const auto text = headers.Last("Retry-After")) TypeParse::TryParse(*text, seconds);  // A date gives 0.
    return seconds;
}

}  // namespace

Errors::ApiException::ApiException(std::string_view message, int statusCode, std::optional<std::string> response,
                                   HttpHeaders headers, ErrorResponse result)
    : std::runtime_error(ComposeApiMessage(message, statusCode, response)),
      StatusCode(statusCode),
      Response(std::move(response)),
      Headers(std::move(headers)),
      Result(std::move(result)),
      IsRefusal(true) {
    Result.Errordetails["TraceId"] = Headers.First("x-trace-id").value_or("");
}

Errors::ApiException::ApiException(std::string_view message, int statusCode, std::optional<std::string> response,
                                   HttpHeaders headers, std::optional<HttpFailure> cause)
    : ApiException(message, statusCode, std::move(response), std::move(headers), ErrorResponse()) {
    // Reverses what the delegated constructor has set.
    IsRefusal = false;
    Result.Error = CommonErrorCodes::INTERNAL_ERROR;
    Result.Msg = fmt::format("Internal server error, status code: {}", statusCode);
    // Reads the member, because the parameter `response` has already been moved from.
    Result.Errordetails["Response"] = Response.value_or("");
    Result.Exception = std::move(cause);

    if (statusCode == NoNetwork) {
        Result.Error = CommonErrorCodes::NETWORK_UNREACHABLE;
    } else if (statusCode == SendFailed && Result.Exception) {
        // Without a cause, SendFailed keeps INTERNAL_ERROR from above.
        Result.Error = RecognizeLocalException(*Result.Exception);
    } else if (statusCode == 429) {
        Result.Error = CommonErrorCodes::RATE_LIMITED;
        Result.Errordetails["Retry-After"] = std::to_string(RetryAfterSeconds(Headers));
    }
}

std::string Errors::ApiException::ToString() const {
    return fmt::format("HTTP Response: \n\n{}\n\n{}{}", Response.value_or(""), what(),
                       Result.Exception ? " ---> " + Result.Exception->message : "");
}
