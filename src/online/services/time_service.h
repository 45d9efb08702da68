#pragma once

#include <string>

#include "online/platform/http/http_stack.h"

// Not used by the game yet. Simple requests to a web server, without any data about the player.
namespace Miscs {

// Returns the body of a GET request, converted from `encode` to UTF-8, or "Null" after a failure.
Task<std::string> GetData(HttpStack& http, std::string url, std::string encode);

// Returns the answer of the time service at this address (scheme, host and port).
Task<std::string> GetCurrentTimeStamp(HttpStack& http, const std::string& timeService);

}  // namespace Miscs
