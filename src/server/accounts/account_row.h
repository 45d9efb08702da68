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

// Makes an account, and returns the player's id. The account has no way to sign in yet. Refuses if the caller's address
// has made too many.
int64_t CreateAccount(ServerCall& call);

// Refuses if the account is gone.
AccountRow ReadAccount(ServerCall& call, int64_t player);

// `phoneOrEmail` is a phone number, or an address in lower case.
std::optional<int64_t> FindPlayer(ServerCall& call, std::string_view phoneOrEmail);

// Deletes accounts whose owners asked for it, once this function has run on 16 later days.
void DeleteDueAccounts(Transaction& db, int64_t now);

// Refuse an invalid phone number or e-mail address. CheckedEmail returns the address in lower case.
std::string CheckedPhone(std::string_view text);
std::string CheckedEmail(std::string_view text);
