#pragma once

#include "server/backend/player.h"
#include "sim/data/rows/account_rows.h"

// What an in-app offer brings, however it was paid for.

// Always false for consumables. A season pass is sold once a season.
bool HasBought(const Player& player, const IapConfig& offer);

void GrantGoods(Player& player, const IapConfig& offer, int quantity = 1);
