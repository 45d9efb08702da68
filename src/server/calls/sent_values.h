#pragma once

#include <cmath>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/record/wire_json.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "engine/text/utf8.h"
#include "server/calls/refusal.h"
#include "server/http/exchange.h"

// The functions below read the fields of a request. Missing fields keep their defaults. Malformed fields are refused.

// Refuses text that is not UTF-8, because it may go back to players as JSON.
inline std::string_view CheckedUtf8(std::string_view text) {
    if (!IsUtf8(text)) throw Refusal::Invalid("the text is not UTF-8");
    return text;
}

template <typename T>
T ReadSent(std::string_view json, JsonDialect dialect = WireJson) {
    T value{};
    try {
        if (!json.empty()) ReadJson(CheckedUtf8(json), value, dialect, "the request");
    } catch (const JsonError& error) {
        throw Refusal::Invalid(error.what());
    }
    return value;
}

template <typename T>
bool TryParseArgument(std::string_view text, T& value) {
    if constexpr (requires { value.has_value(); }) {
        return TryParseArgument(text, value.emplace());
    } else if constexpr (std::is_same_v<T, bool>) {
        value = Miscs::EqualsIgnoringCase(text, "true");
        return value || Miscs::EqualsIgnoringCase(text, "false");
    } else if constexpr (NamedEnum<T>) {
        const std::optional<T> parsed = ParseEnum<T>(text);
        value = parsed.value_or(T());
        return parsed.has_value();
    } else if constexpr (requires { T::Parse(text); }) {
        const std::optional<T> parsed = T::Parse(text);
        value = parsed.value_or(T());
        return parsed.has_value();
    } else if constexpr (std::is_floating_point_v<T>) {
        return TypeParse::TryParse(text, value) && std::isfinite(value);
    } else {
        return TypeParse::TryParse(text, value);
    }
}

template <Recorded Query>
Query ReadSentQuery(const NamedValues& arguments) {
    Query query{};
    ForEachField<Query>([&](auto field) {
        if (arguments.Has(field.name) && !TryParseArgument(CheckedUtf8(arguments[field.name]), field.Of(query)))
            throw Refusal::Invalid(std::string(field.name) + " is not of the expected form");
    });
    return query;
}
