#pragma once

#include <string>
#include <string_view>

#include "server/accounts/account_row.h"

// Argon2id is slow on purpose, and nobody may hold the database that long. So both of these commit the call's
// transaction, and belong before its first change. They refuse while too many calls wait for a hash.

// Refuses a password that no distribution of the game would accept.
std::string HashNewPassword(ServerCall& call, std::string_view password);

// After five wrong tries in a row it refuses for a while, and for longer after each further one. When it is right, the
// call holds the database again and the password is still the account's.
bool IsRightPassword(ServerCall& call, int64_t player, std::string_view password);

// Ends all sessions of the player but the one with this token, and all links that would reset the password.
void SetPassword(ServerCall& call, int64_t player, const std::string& hash, std::string_view keptToken = "");
