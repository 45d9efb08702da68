#pragma once

#include <string>
#include <string_view>

// Uses the standard alphabet and padding, and no line breaks.
std::string EncodeBase64(std::string_view bytes);

// Uses "-" and "_" in place of "+" and "/", and no padding. For addresses and headers.
std::string EncodeBase64Url(std::string_view bytes);

// Skips white space. Throws std::invalid_argument if the text is not Base64.
std::string DecodeBase64(std::string_view text);
