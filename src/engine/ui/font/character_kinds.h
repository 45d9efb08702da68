/*
 * Sorts single characters into kinds with range checks that also work at compile time, for code
 * that splits and lays out text.
 */
#pragma once

#include <string_view>

constexpr bool IsOneOf(std::u32string_view characters, char32_t character) {
    return characters.find(character) != characters.npos;
}

constexpr bool IsLineEnd(char32_t character) {
    // The range from \n to \r also takes in the vertical tab and the form feed.
    return (character >= U'\n' && character <= U'\r') || character == 0x85 || character == 0x2028 ||
           character == 0x2029;
}

// A space, a tab or a line's end.
constexpr bool IsWhiteSpace(char32_t character) {
    return character == U' ' || character == U'\t' || character == 0xA0 || character == 0x3000 ||
           (character >= 0x2000 && character <= 0x200A) || IsLineEnd(character);
}

// Also true for tabs and line ends.
constexpr bool IsControlCharacter(char32_t character) {
    return character < 0x20 || (character >= 0x7F && character < 0xA0) || IsLineEnd(character);
}

constexpr bool IsDigit(char32_t character) { return character >= U'0' && character <= U'9'; }

// All of these fit in one UTF-16 unit, which KeepWordsWhole relies on.
constexpr bool IsIdeograph(char32_t character) { return character >= 0x3400 && character <= 0x9FFF; }
