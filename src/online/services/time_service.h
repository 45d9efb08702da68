#pragma once

#include <string>

#include "online/platform/http/http_stack.h"

// Not used by the game yet.
// A plain way to ask a web server. It is told nothing about the player.
namespace Miscs {

// The body of a GET over HTTP or HTTPS, turned from the named encoding into UTF-8. "Null" after any failure, which is
// logged.
Task<std::string> GetData(HttpStack& http, std::string url, std::string encode);

// What the time service at that address (scheme, host and port) answers.
Task<std::string> GetCurrentTimeStamp(HttpStack& http, const std::string& timeService);

}  // namespace Miscs
