#pragma once

#include <string>
#include <string_view>

// Escapes a text for use in a URI (RFC 3986): only letters, digits and "-._~" stay as they are.
std::string EscapeUriData(std::string_view text);
