#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Declares an enumeration whose members' names are known at run time. Values must be decimal numbers.
// Cannot be used inside a class.
//
//     ENUM(Weather, Sun, Rain, Fog = 10);
//
// JSON stores the number, or the name with ENUM_BY_NAME. Both forms can be read.
#define ENUM(Type, ...) ENUM_DECLARED(Type, false, __VA_ARGS__)
#define ENUM_BY_NAME(Type, ...) ENUM_DECLARED(Type, true, __VA_ARGS__)
#define ENUM_DECLARED(Type, byName, ...)                                                                     \
    enum class Type;                                                                                         \
    [[maybe_unused]] constexpr EnumDeclaration DeclarationOf(Type) { return {#Type, #__VA_ARGS__, byName}; } \
    enum class Type { __VA_ARGS__ }

enum class LetterCase { Matters, Ignored };

struct EnumDeclaration {
    struct Member {
        std::string_view name;
        int value;
    };

    std::string_view type;
    std::string_view members;  // The members as written in the source.
    bool writtenByName;

    std::vector<Member> Members() const;
    std::string NameOf(int value) const;
    std::optional<int> Parse(std::string_view text, LetterCase letterCase) const;
};

template <typename T>
concept NamedEnum = requires(T value) {
    DeclarationOf(value);
};

// The member's name, or the number as text if the value has no name.
template <NamedEnum T>
std::string EnumName(T value) {
    return DeclarationOf(value).NameOf(int(value));
}

// Reads a member's name, or any number.
template <NamedEnum T>
std::optional<T> ParseEnum(std::string_view text, LetterCase letterCase = LetterCase::Matters) {
    const std::optional<int> value = DeclarationOf(T()).Parse(text, letterCase);
    return value ? std::optional(T(*value)) : std::nullopt;
}
