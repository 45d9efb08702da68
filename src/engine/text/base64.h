#pragma once

#include <string>
#include <string_view>

// In the standard alphabet, padded, on one line.
std::string EncodeBase64(std::string_view bytes);

// For addresses and headers: with "-" and "_" in place of "+" and "/", and not padded.
std::string EncodeBase64Url(std::string_view bytes);

// Skips white space. Throws std::invalid_argument if the text is not Base64.
std::string DecodeBase64(std::string_view text);
