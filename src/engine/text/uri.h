#pragma once

#include <string>
#include <string_view>

// A text for a place in an address (RFC 3986): every byte but letters, digits and "-._~" as a percent escape.
std::string EscapeUriData(std::string_view text);
