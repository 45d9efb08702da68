#pragma once

#include <array>
#include <string_view>
#include <utility>

// The name of an enumerator in the code. Empty if no enumerator has this value.
template <auto Value>
consteval std::string_view EnumeratorName() {
    std::string_view text = __PRETTY_FUNCTION__;
    text.remove_prefix(text.find("Value = ") + 8);
    text = text.substr(0, text.find_first_of(";]"));
    return text.starts_with('(') ? "" : text.substr(text.rfind(':') + 1);
}

template <typename Enum, int... Places>
consteval auto EnumeratorNamesAt(std::integer_sequence<int, Places...>) {
    return std::array{EnumeratorName<Enum(Places - 1)>()...};
}

// The highest value that is searched for names. To find higher ones, specialise this beside the enumeration.
template <typename Enum>
inline constexpr int LastEnumerator = 30;

// Element i is the name of the enumerator with the value i - 1, or empty.
template <typename Enum>
inline constexpr auto EnumeratorNames =
    EnumeratorNamesAt<Enum>(std::make_integer_sequence<int, LastEnumerator<Enum> + 2>());
