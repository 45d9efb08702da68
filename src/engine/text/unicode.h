#pragma once

#include <string>
#include <string_view>

// Converts UTF-8 to UTF-16. Each invalid byte becomes a U+FFFD.
std::u16string ToUtf16(std::string_view text);

inline std::string_view WithoutByteOrderMark(std::string_view text) {
    constexpr std::string_view Mark = "\xEF\xBB\xBF";
    return text.starts_with(Mark) ? text.substr(Mark.size()) : text;
}

// Converts a file's text to UTF-8 and removes its byte order mark. Files without a mark are UTF-8 already.
std::string DecodeTextFile(std::string_view bytes);
