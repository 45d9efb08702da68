#pragma once

#include <string>
#include <string_view>

// In the standard alphabet, padded, on one line.
std::string EncodeBase64(std::string_view bytes);

// White space is passed over. Throws std::invalid_argument for what is not Base64.
std::string DecodeBase64(std::string_view text);
