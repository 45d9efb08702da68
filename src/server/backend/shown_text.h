#pragma once

#include <string>
#include <string_view>

#include "server/calls/server_content.h"

// A player's text as others may see it: with stars for sensitive words, and no control characters but line breaks.
std::string ShownText(const ServerContent& content, std::string_view text);
