#pragma once

#include <string>

// A plain way to ask a web server. Both wait for the answer, so the main thread leaves them to a worker.
namespace Miscs {

// The body of a GET over HTTP or HTTPS, turned from the named encoding into UTF-8. "Null" after any failure, which is
// logged.
std::string GetData(const std::string& url, const std::string& encode);

// What the time service at that address (scheme, host and port) answers.
std::string GetCurrentTimeStamp(const std::string& timeService);

}  // namespace Miscs
