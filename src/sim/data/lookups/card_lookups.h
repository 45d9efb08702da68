#pragma once

#include <string_view>
#include <vector>

#include "sim/core/match_setup.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"

// The row of a soldier's or a tower's card at `level`, or its last row if the level is higher. Null for an unknown key.
const FightCardConfig* GetCurrentFightCardConfig(const Configurator& tables, std::string_view key, int level);

// The row of a card at exactly this level. Null beyond the last level and for an unknown key.
const FightCardConfig* GetFightCardConfigByLevel(const Configurator& tables, std::string_view key, int level);

// Null if the item is not a building card.
const BuildingCardConfig* GetBuildingCardConfig(const Configurator& tables, int itemId);

struct CardUpgradeNeed {
    int exp = -1;  // -1: there is no next level.
    int coin = 0;
};
CardUpgradeNeed GetUpgradeNeedExpAndCoin(const Configurator& tables, const CardItemData& card);

bool CanUpgrade(const Configurator& tables, const CardItemData& card, int coins);

// How far a card can be upgraded at once, and the cost.
struct OneKeyUpgrade {
    int levels = 0;
    int exp = 0, coin = 0;
};
OneKeyUpgrade GetOneKeyUpgrade(const Configurator& tables, const CardItemData& card, int coins);

// False once the card has enough experience to reach its last level.
bool NeedsCopies(const Configurator& tables, const CardItemData& card);

std::vector<const ItemConfig*> GetCardsOfBox(const Configurator& tables, const TreasureBoxConfig& box);
