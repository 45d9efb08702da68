#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/guarded.h"
#include "engine/record/wire_json.h"
#include "engine/text/strings.h"

// Reads and writes values of a type T as JSON. Uses T::Dialect, or PlainJson if there is none.
namespace JsonHelper {

template <typename T>
constexpr JsonDialect DialectOf() {
    if constexpr (requires { T::Dialect; }) return T::Dialect;
    return PlainJson;
}

template <typename T>
std::string ToJson(const T& data, bool isPretty = false) {
    const std::string json = WriteJson(data, DialectOf<T>());
    return isPretty ? IndentJson(json) : json;
}

// Nullopt for "" and null. Throws JsonError.
template <typename T>
std::optional<T> ParseJson(std::string_view json, std::string_view source = "text") {
    std::optional<T> value;
    if (!Miscs::Trim(json).empty()) ReadJson(json, value, DialectOf<T>(), source);
    return value;
}

// Like ParseJson, but returns the default for "", null and errors. Logs the errors.
template <typename T>
T ToJsonOrDefault(std::string_view json, T defaultValue) {
    Guarded("Not the expected JSON", [&] { defaultValue = ParseJson<T>(json).value_or(defaultValue); });
    return defaultValue;
}

}  // namespace JsonHelper
