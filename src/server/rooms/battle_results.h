#pragma once

#include "server/rooms/rooms.h"
#include "server/store/transaction.h"

// What battles have brought their players: one row for each player, which also has his stars from then on.

// False when it is booked already.
bool BookPlace(Transaction& db, const BattlePlace& place, int64_t now);

// All zeros for a player who has not finished a battle.
UserBattleInfo ReadBattleInfo(Transaction& db, int64_t player);

// The number for a new battle. It lies above the numbers of rooms, which are players' ids.
int64_t NextBattleNumber(Transaction& db);
