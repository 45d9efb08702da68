#pragma once

#include <string>
#include <string_view>

#include "server/calls/server_call.h"

// Adds a line to a file, for the server's operator to send as an SMS or e-mail:
//
//     2026-01-31T18:00:00+00:00 13800000000 code 123456
//
// Call it after the transaction has begun, which keeps other calls from the file. Refuses a caller that has sent too
// much.
void PostToOutbox(const ServerCall& call, const std::string& recipient, std::string_view what, std::string_view secret);
