#pragma once

#include <string_view>

#include "sim/core/match_setup.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"

// Which row a player's card has, and what its next levels cost.

// The row of a soldier's or a tower's card at that level; the last one when the level is beyond it. Null for a key
// without rows. They stand in the table in the order of the levels.
const FightCardConfig* GetCurrentFightCardConfig(const Configurator& tables, std::string_view key, int level);

// The row of a card at exactly that level; null beyond the last one, and for a key without rows.
const FightCardConfig* GetFightCardConfigByLevel(const Configurator& tables, std::string_view key, int level);

// Null for an item that is no building's card.
const BuildingCardConfig* GetBuildingCardConfig(const Configurator& tables, int itemId);

struct CardUpgradeNeed {
    int exp = -1;  // -1: there is no next level.
    int coin = 0;
};
CardUpgradeNeed GetUpgradeNeedExpAndCoin(const Configurator& tables, const CardItemData& card);

bool CanUpgrade(const Configurator& tables, const CardItemData& card, int coins);

// As many levels at once as the card's experience and the player's coins allow, and what they take.
struct OneKeyUpgrade {
    int levels = 0;
    int exp = 0, coin = 0;
};
OneKeyUpgrade GetOneKeyUpgrade(const Configurator& tables, const CardItemData& card, int coins);
