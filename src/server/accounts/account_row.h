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

    // User ids are far above player ids, so that a mix-up of the two shows at once.
    int64_t UserId() const { return 5'000'000'000 + player; }

    RECORD(AccountRow, player, createdAt, phone, email, passwordHash, bannedUntil, banReason, deletionAskedAt)
};

// Makes an account with its welcome mail but no way to sign in, and returns the player's id. Also deletes guests who
// have not begun to play within a month. Refuses if the caller's address has made too many accounts.
int64_t CreateAccount(ServerCall& call);

// Refuses if the account is gone.
AccountRow ReadAccount(ServerCall& call, int64_t player);

// `phoneOrEmail` is a phone number, or an address in lower case.
std::optional<int64_t> FindPlayer(ServerCall& call, std::string_view phoneOrEmail);

// Deletes accounts whose owners have asked for it, once this function has run on 16 different days since then. A clock
// that jumps years ahead counts as only one more day.
void DeleteDueAccounts(Transaction& db, int64_t now);

// Returns the phone number or address as it is stored. Refuses what the game's screens would refuse.
std::string CheckedPhone(std::string_view text);
std::string CheckedEmail(std::string_view text);
