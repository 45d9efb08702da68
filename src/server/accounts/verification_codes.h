#pragma once

#include <string>
#include <string_view>

#include "server/calls/server_call.h"

// Verification codes prove that a player owns a phone number or an e-mail address. A code is valid for at least ten
// minutes.

// Refuses a caller that has asked too often, or has no try left to enter a code.
void SendCode(ServerCall& call, const std::string& recipient);

// Whether the code is right. A right code stays valid. Refuses after too many wrong tries.
bool IsRightCode(ServerCall& call, const std::string& recipient, std::string_view code);

// Like IsRightCode, but a right code can't be used again.
bool TakeCode(ServerCall& call, const std::string& recipient, std::string_view code);
