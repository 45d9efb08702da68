#pragma once

#include <string>
#include <string_view>

#include "server/calls/server_call.h"

// Codes that prove a phone number or an address. A code is valid for at least ten minutes after its last sending.

// Refuses a caller that has asked too often, or has no try left to enter a code.
void SendCode(ServerCall& call, const std::string& recipient);

// Whether the code is right. It stays valid. A Guess limits the wrong tries.
bool IsRightCode(ServerCall& call, const std::string& recipient, std::string_view code);

// Like IsRightCode, but a right code can't be used again.
bool TakeCode(ServerCall& call, const std::string& recipient, std::string_view code);
