#pragma once

#include <optional>
#include <string>

#include "engine/record/wire_json.h"
#include "online/platform/http/http_message.h"

// General error codes. A service can have more codes, such as PaymentErrorCodes.
namespace CommonErrorCodes {
enum : int {
    SUCCESS = 0,
    INVALID_INPUT = 1,
    NOT_FOUND = 2,
    ALREADY_EXISTS = 3,
    TEMPORARY_UNAVAILABLE = 4,
    CLOSED = 5,
    NETWORK_UNREACHABLE = 30,
    NETWORK_TIMEOUT = 31,
    NETWORK_UNTRUSTED = 32,
    RATE_LIMITED = 33,
    OVERLOAD = 34,
    INTERNAL_ERROR = 100,
};
}

namespace Errors {

// The details of an error, by name. Null becomes "", and other values than strings become JSON.
struct ErrorDetails : OrderedMap<std::string, std::string> {};

// The body of a refusal with status 400 or 401, and for some operations 404.
struct ErrorResponse {
    int Error = CommonErrorCodes::SUCCESS;
    std::string Msg;
    ErrorDetails Errordetails;
    std::optional<HttpFailure> Exception;  // Why there is no valid response, if known. Not in the JSON.
    RECORD(ErrorResponse, Error, Msg, Errordetails)
};

}  // namespace Errors

template <>
struct JsonForm<Errors::ErrorDetails> {
    static void Write(JsonWriter& json, const Errors::ErrorDetails& details) {
        WriteValue(json, static_cast<const OrderedMap<std::string, std::string>&>(details));
    }
    static void Read(JsonReader& json, Errors::ErrorDetails& details) {
        std::string_view name;
        for (json.BeginObject(); json.NextMember(name);) {
            std::string& detail = details[name];
            if (!json.TakeNull()) detail = json.AtText() ? json.Text() : json.Skip();
        }
    }
};
