#pragma once

#include <string>
#include <string_view>

#include "server/calls/server_content.h"

// Replaces the letters of each listed word by stars. Ignores the case of ASCII letters.
std::string ReplaceSensitiveWords(const ServerContent& content, std::string_view text);
