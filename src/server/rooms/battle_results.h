#pragma once

#include "server/rooms/rooms.h"
#include "server/store/transaction.h"

// The table battle_results keeps each player's last battle and his total of stars.

// Saves a player's place in a battle, and updates his stars. False if this or a later battle is saved already, or if
// the player was deleted.
bool BookPlace(Transaction& db, const BattlePlace& place, int64_t now);

// The player's last battle and his stars. If he has not finished a battle, only his id is set.
UserBattleInfo ReadBattleInfo(Transaction& db, int64_t player);

// Returns a battle number above those of all saved battles. It is also above all player ids, because the other rooms
// have their owners' ids as numbers.
int64_t NextBattleNumber(Transaction& db);
