#pragma once

#include <string>
#include <string_view>

#include "server/calls/server_call.h"

// Codes that prove a phone number or an address: good for ten minutes and five wrong tries.

// In the place of the last one. Refuses a second within a minute.
void SendCode(ServerCall& call, const std::string& recipient);

// Leaves the code as it is. A wrong try is committed, since the refusal that follows must not undo it: so ask before
// anything is changed.
bool IsRightCode(ServerCall& call, const std::string& recipient, std::string_view code);

// The same, but a right code is used up.
bool TakeCode(ServerCall& call, const std::string& recipient, std::string_view code);
