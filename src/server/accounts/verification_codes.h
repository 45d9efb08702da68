#pragma once

#include <string>
#include <string_view>

#include "server/calls/server_call.h"

// Codes that prove a phone number or an address. A code lasts ten minutes from its last sending, even if a stranger
// asks for codes or guesses meanwhile.

// Refuses a caller that has asked too often, or has no try left.
void SendCode(ServerCall& call, const std::string& recipient);

// Each try is a Guess. The code stays valid.
bool IsRightCode(ServerCall& call, const std::string& recipient, std::string_view code);

// As IsRightCode, but a right code is used up.
bool TakeCode(ServerCall& call, const std::string& recipient, std::string_view code);
