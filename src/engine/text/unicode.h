#pragma once

#include <string>
#include <string_view>

// The 16-bit units of a UTF-8 text, by which the services count and hash. A byte that belongs to no character is one
// U+FFFD.
std::u16string ToUtf16(std::string_view text);

inline std::string_view WithoutByteOrderMark(std::string_view text) {
    constexpr std::string_view Mark = "\xEF\xBB\xBF";
    return text.starts_with(Mark) ? text.substr(Mark.size()) : text;
}

// The text of a file as UTF-8, which it is unless a byte order mark names UTF-16 or UTF-32. The mark is left out.
std::string DecodeTextFile(std::string_view bytes);
