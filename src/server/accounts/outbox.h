#pragma once

#include <string>
#include <string_view>

#include "server/calls/server_call.h"

// The server sends no SMS and no e-mail. Instead, it adds a line to a file, for the server's operator to pass on:
//
//     2026-01-31T18:00:00+00:00 13800000000 code 123456
//
// Call it inside the transaction, so that only one call writes the file. Refuses a caller that has sent too much.
void PostToOutbox(const ServerCall& call, const std::string& recipient, std::string_view what, std::string_view secret);
