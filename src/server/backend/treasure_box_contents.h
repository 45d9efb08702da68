#pragma once

#include <vector>

#include "engine/random/random.h"
#include "online/backend/asset_messages.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"

// What lies in a box, drawn anew at each opening. Never nothing.
std::vector<RewardItemData> DrawTreasureBox(const Configurator& tables, const TreasureBoxConfig& box, Random& random);

// An index into the list, each as likely as its weight says. 0 when all weights are 0.
size_t DrawByWeight(const std::vector<int>& weights, Random& random);
