#pragma once

#include <string>
#include <string_view>

// Each invalid byte becomes a U+FFFD.
std::u32string DecodeUtf8(std::string_view text);

bool IsUtf8(std::string_view text);

std::string EncodeUtf8(std::u32string_view characters);
