#pragma once

#include <optional>
#include <string>

#include "engine/record/wire_json.h"
#include "online/platform/http/http_message.h"

// The errors that all services have. Each adds its own, so an error travels as a plain number.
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

// The details of an error by their names. What is no text comes as its JSON, for it must not hide the error's number.
struct ErrorDetails : OrderedMap<std::string, std::string> {};

// The body of a 400 or 401, of the services and of the game's backend.
struct ErrorResponse {
    int Error = CommonErrorCodes::SUCCESS;
    std::string Msg;
    ErrorDetails Errordetails;
    std::optional<HttpFailure> Exception;  // What went wrong on this side. It does not travel.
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
