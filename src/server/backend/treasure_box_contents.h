#pragma once

#include <vector>

#include "engine/random/random.h"
#include "online/backend/asset_messages.h"
#include "server/backend/asset_book.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"

// Draws the contents of a box, which are never empty.
std::vector<RewardItemData> DrawTreasureBox(const Configurator& tables, const TreasureBoxConfig& box,
                                            const AssetBook& owned, Random& random);

// A random index, weighted by the list. 0 if all weights are 0.
size_t DrawByWeight(const std::vector<int>& weights, Random& random);
