#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "server/accounts/account_row.h"

// All functions but SetPassword commit the call's transaction, then wait for a turn to hash. Call them before you
// change the database. They refuse if too many calls wait.

// Refuses a password that no distribution of the game would accept.
std::string HashNewPassword(ServerCall& call, std::string_view password);

// Refuses after too many wrong tries. `player` is the password's owner, if there is an account.
bool MatchesHash(ServerCall& call, std::string_view password, const std::string& hash, std::optional<int64_t> player);

// Also false if the password is changed while the check runs.
bool IsRightPassword(ServerCall& call, int64_t player, std::string_view password);

// Also ends the player's sessions, except the one with the digest `keptSession`, and cancels account changes that wait
// for his confirmation.
void SetPassword(ServerCall& call, int64_t player, const std::string& hash, std::string_view keptSession);
