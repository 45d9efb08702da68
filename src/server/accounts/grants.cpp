#include "server/accounts/grants.h"

void QueueGrants(Transaction& db, int64_t player, GrantSource source, const std::vector<GrantedItem>& items) {
    for (const auto& [item, count] : items)
        db.Run("INSERT INTO grants (player, source, item, count) VALUES (?, ?, ?, ?)", player, source, item, count);
}

bool HasGrants(Transaction& db, int64_t player, GrantSource source) {
    return db.Any("SELECT 1 FROM grants WHERE player = ? AND source = ?", player, source);
}

std::vector<GrantedItem> TakeGrants(Transaction& db, int64_t player, GrantSource source) {
    return db.All<GrantedItem>("DELETE FROM grants WHERE player = ? AND source = ? RETURNING item, count", player,
                               source);
}
