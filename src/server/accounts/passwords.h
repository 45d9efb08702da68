#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "server/accounts/account_row.h"

// Argon2id is slow on purpose, and no call may hold the database that long. So all functions but SetPassword commit the
// call's transaction: call them before its first change. They refuse while too many calls wait for a hash.

// Refuses a password that no distribution of the game would accept.
std::string HashNewPassword(ServerCall& call, std::string_view password);

// Refuses after too many wrong tries (see Guess). `player` is the password's owner, if there is an account.
bool MatchesHash(ServerCall& call, std::string_view password, const std::string& hash, std::optional<int64_t> player);

// True only if the account still has this password after the slow check. If so, the call holds the database again.
bool IsRightPassword(ServerCall& call, int64_t player, std::string_view password);

// Also deletes the player's links and all his sessions, except the session with the digest `keptSession`.
void SetPassword(ServerCall& call, int64_t player, const std::string& hash, std::string_view keptSession);
