#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "server/calls/server_call.h"

struct AccountRow {
    int64_t player = 0;
    int64_t createdAt = 0;
    std::optional<std::string> phone, email, passwordHash;
    int64_t bannedUntil = 0;
    std::optional<std::string> banReason;
    std::optional<int64_t> deletionAskedAt;

    // An id of its own, so far from the player's that a mix-up shows at once.
    int64_t UserId() const { return 5'000'000'000 + player; }

    RECORD(AccountRow, player, createdAt, phone, email, passwordHash, bannedUntil, banReason, deletionAskedAt)
};

// Makes an account, and gives the player's id. The account has its welcome mail, but no way to sign in yet. Accounts of
// guests who have not begun to play within a month make room for it. Refuses when too many were made from the caller's
// address.
int64_t CreateAccount(ServerCall& call);

// Refuses if the account is gone.
AccountRow ReadAccount(ServerCall& call, int64_t player);

// The player with this phone number, or with this address in lower case.
std::optional<int64_t> FindPlayer(ServerCall& call, std::string_view phoneOrEmail);

// Deletes the accounts whose time has come, with all that they own. There is no timer: it runs at each start, and when
// somebody signs in. It counts the days on which it runs, so a clock that jumps years ahead is one day wrong.
void DeleteDueAccounts(Transaction& db, int64_t now);

// A phone number or an address as it is kept. Refuses what the game's screens would refuse.
std::string CheckedPhone(std::string_view text);
std::string CheckedEmail(std::string_view text);
