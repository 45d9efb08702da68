#include "server/rooms/battle_results.h"

#include <algorithm>

bool BookPlace(Transaction& db, const BattlePlace& place, int64_t now) {
    if (db.Any("SELECT 1 FROM battle_results WHERE player = ? AND room >= ?", place.playerId, place.roomId))
        return false;
    if (!db.Any("SELECT 1 FROM players WHERE player = ?", place.playerId)) return false;  // The player was deleted.
    const int before = ReadBattleInfo(db, place.playerId).Score;
    const int change = place.players - 2 * place.place - place.sharing;
    const int score = std::max(0, before + (place.isTooEarly ? std::min(change, 0) : change));
    db.Run("DELETE FROM battle_results WHERE player = ?", place.playerId);
    db.Run("INSERT INTO battle_results (player, room, place, score, score_change, at) VALUES (?, ?, ?, ?, ?, ?)",
           place.playerId, place.roomId, place.place, score, score - before, now);
    return true;
}

UserBattleInfo ReadBattleInfo(Transaction& db, int64_t player) {
    return db
        .One<UserBattleInfo>(
            "SELECT player, score, room, place, score_change FROM battle_results WHERE player = ? "
            "ORDER BY room DESC LIMIT 1",
            player)
        .value_or(UserBattleInfo{.PlayerId = player});
}

int64_t NextBattleNumber(Transaction& db) {
    return db.One<int64_t>("SELECT 1 + coalesce(max(room), 1 << 31) FROM battle_results").value();
}
