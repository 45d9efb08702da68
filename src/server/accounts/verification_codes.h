#pragma once

#include <string>
#include <string_view>

#include "server/calls/server_call.h"

// Codes that prove a phone number or an address. Each lasts ten minutes from its last sending, whoever else asks for
// one or tries to guess it.

// Refuses a caller who has asked too often, or has no try left.
void SendCode(ServerCall& call, const std::string& recipient);

// Each try is a Guess. It leaves the code as it is.
bool IsRightCode(ServerCall& call, const std::string& recipient, std::string_view code);

// The same, but a right code is used up.
bool TakeCode(ServerCall& call, const std::string& recipient, std::string_view code);
