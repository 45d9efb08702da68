#pragma once

#include "server/rooms/rooms.h"
#include "server/store/transaction.h"

// The table battle_results keeps each player's last battle and his total of stars.

// Saves a place and its stars. False if this or a later battle is booked already, or if the player was deleted.
bool BookPlace(Transaction& db, const BattlePlace& place, int64_t now);

// The player's last battle and his stars. If he has not finished a battle, only his id is set.
UserBattleInfo ReadBattleInfo(Transaction& db, int64_t player);

// A number above those of all saved battles. Battle numbers are above all room numbers, which are players' ids.
int64_t NextBattleNumber(Transaction& db);
