#pragma once

#include <fmt/format.h>

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/result.h"
#include "engine/base/type_name.h"
#include "engine/record/wire_json.h"
#include "engine/text/base64.h"
#include "engine/text/strings.h"
#include "engine/text/unicode.h"
#include "engine/text/uri.h"

// Nullopt for an empty body or the JSON null. Throws JsonError.
template <typename T>
std::optional<T> ReadMessage(std::string_view body, JsonDialect dialect) {
    body = WithoutByteOrderMark(body);
    std::optional<T> message;
    if (!Miscs::Trim(body).empty()) ReadJson(body, message, dialect, "response");
    return message;
}

// Converts a value for a URL, without escaping it.
template <typename T>
std::string ConvertToString(const T& value) {
    if constexpr (requires { value.has_value(); }) {
        return value ? ConvertToString(*value) : "";
    } else if constexpr (std::is_enum_v<T>) {
        if constexpr (NamedEnum<T>) {
            if (DeclarationOf(value).writtenByName) return EnumName(value);
        }
        return std::to_string(int64_t(value));
    } else if constexpr (std::is_same_v<T, std::vector<uint8_t>>) {
        return EncodeBase64(std::string(value.begin(), value.end()));
    } else if constexpr (requires { value.ToString(); }) {
        return value.ToString();
    } else if constexpr (std::is_arithmetic_v<T> || std::is_convertible_v<T, std::string_view>) {
        return fmt::format("{}", value);
    } else {
        std::string list;
        for (const auto& element : value) list += "," + ConvertToString(element);
        return list.erase(0, 1);
    }
}

// Returns "?name=value&..." with the fields that have a value, or "" if there are none.
template <typename Query>
std::string QueryString(const Query& query) {
    std::string text;
    if constexpr (!std::is_same_v<Query, Nothing>) {
        ForEachField<Query>([&](auto field) {
            const auto& value = field.Of(query);
            if constexpr (requires { value.has_value(); }) {
                if (!value) return;
            }
            text += text.empty() ? '?' : '&';
            text += EscapeUriData(field.name) + "=" + EscapeUriData(ConvertToString(value));
        });
    }
    return text;
}

// The name of a message in a service, such as "Pandrel.Payment.V1.ClaimReply".
template <typename T>
std::string MessageName(std::string_view package) {
    if constexpr (Recorded<T>) {
        return fmt::format("{}{}{}", package, package.empty() ? "" : ".", T::RecordName());
    } else if constexpr (std::is_same_v<T, std::string>) {
        return "String";
    } else if constexpr (requires(T list) { list.front(); }) {
        return MessageName<typename T::value_type>(package) + "[]";
    } else {
        return TypeName(typeid(T));
    }
}
