#pragma once

#include <optional>
#include <string_view>
#include <utility>

// The name of an enumerator as the compiler spells it; empty for a number without one.
template <auto Value>
constexpr std::string_view EnumeratorName() {
    std::string_view text = __PRETTY_FUNCTION__;
    text.remove_prefix(text.find("Value = ") + 8);
    text = text.substr(0, text.find_first_of(";]"));
    return text.starts_with('(') ? "" : text.substr(text.rfind(':') + 1);
}

// Knows enumerators from -1 to 30, which is enough for every table.
template <typename Enum>
std::optional<Enum> EnumByName(std::string_view name) {
    std::optional<Enum> found;
    [&]<int... Numbers>(std::integer_sequence<int, Numbers...>) {
        ((EnumeratorName<Enum(Numbers - 1)>() == name ? void(found = Enum(Numbers - 1)) : void()), ...);
    }
    (std::make_integer_sequence<int, 32>());
    return found;
}
