#pragma once

#include "server/rooms/rooms.h"
#include "server/store/transaction.h"

// The table battle_results has one row for each player: the result of his last battle, and his total of stars after it.

// Saves a place and its stars. False if this or a later battle is booked already, or if the player was deleted.
bool BookPlace(Transaction& db, const BattlePlace& place, int64_t now);

// The player's last battle and his stars. If he has not finished a battle, all values except his id are 0.
UserBattleInfo ReadBattleInfo(Transaction& db, int64_t player);

// The next free battle number. Battle numbers are above all room numbers, which are players' ids.
int64_t NextBattleNumber(Transaction& db);
