#pragma once

#include <string>
#include <string_view>

// Whatever is not UTF-8 becomes U+FFFD, a byte at a time.
std::u32string DecodeUtf8(std::string_view text);

bool IsUtf8(std::string_view text);

std::string EncodeUtf8(std::u32string_view characters);
