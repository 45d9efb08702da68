#pragma once

#include <string>
#include <string_view>

#include "server/calls/server_content.h"

// The text with each word of the content's list replaced by as many stars; letters of either case count as the same.
std::string ReplaceSensitiveWords(const ServerContent& content, std::string_view text);
