#pragma once

#include <string>
#include <string_view>

// Converts UTF-8 to UTF-16. Each invalid byte becomes a U+FFFD.
std::u16string ToUtf16(std::string_view text);
std::u16string ToUtf16(std::u32string_view characters);

// Whether a text may contain letters that are written from right to left, such as Hebrew or Arabic ones.
bool HasRightToLeftLetters(std::u32string_view characters);

inline std::string_view WithoutByteOrderMark(std::string_view text) {
    constexpr std::string_view Mark = "\xEF\xBB\xBF";
    return text.starts_with(Mark) ? text.substr(Mark.size()) : text;
}

// Removes a text's byte order mark. If it is the mark of UTF-16 or UTF-32, converts the text to UTF-8.
std::string DecodeTextFile(std::string_view bytes);
