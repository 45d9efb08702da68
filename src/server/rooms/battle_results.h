#pragma once

#include "server/rooms/rooms.h"
#include "server/store/transaction.h"

// What the last battle has brought each player: a row that also has his stars from then on.

// False when it is booked already, or a later one.
bool BookPlace(Transaction& db, const BattlePlace& place, int64_t now);

// All zeros for a player who has not finished a battle.
UserBattleInfo ReadBattleInfo(Transaction& db, int64_t player);

// The number for a new battle. It lies above the numbers of rooms, which are players' ids.
int64_t NextBattleNumber(Transaction& db);
