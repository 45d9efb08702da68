#pragma once

#include <cstdint>
#include <vector>

#include "engine/record/record.h"
#include "server/store/transaction.h"

// Items that a player was promised and has not fetched yet.

struct GrantedItem {
    int item = 0;
    int64_t count = 0;
    RECORD(GrantedItem, item, count)
};

enum class GrantSource { Mail, GiftCode };  // Stored as numbers: never reorder.

void QueueGrants(Transaction& db, int64_t player, GrantSource source, const std::vector<GrantedItem>& items);

bool HasGrants(Transaction& db, int64_t player, GrantSource source);

// Removes the items that this source has promised the player. Grant them in the same transaction.
std::vector<GrantedItem> TakeGrants(Transaction& db, int64_t player, GrantSource source);
