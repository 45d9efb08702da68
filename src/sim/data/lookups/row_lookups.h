#pragma once

#include <string_view>
#include <vector>

#include "sim/core/match_setup.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/tables/configurator.h"

// Functions that return several rows keep the table's order.

// The kind of land that the menus show for a map generator: "forest" or "crossroad".
std::string_view GetMapGeneratorKeyById(int generatorId);

// Empty for an unknown id.
std::string_view GetEnvironmentKeyById(const Configurator& tables, int environmentId);

std::vector<const MapConfig*> GetFreeMaps(const Configurator& tables, int difficulty);

// Null for the first level.
const BuildingConfig* GetLevelBefore(const Configurator& tables, const BuildingConfig& level);

// Throws AbsentError for an unknown id.
std::string_view GetEnemyGroupKey(const Configurator& tables, int enemyId);

// The leader buffs of one difficulty.
std::vector<const LeaderBuffConfig*> GetLeaderBuffListByDiffculty(const Configurator& tables, int difficulty);
// The leader buffs of all difficulties up to `highestDifficulty`.
std::vector<const LeaderBuffConfig*> GetAvailableLeaderBuffList(const Configurator& tables, int highestDifficulty);

// The cards that every player has from the beginning, all at the same level.
std::vector<CardItemData> GetDefaultCards(const Configurator& tables, int level = 0);

// The levels of a player's first battle pass.
std::vector<const BattlePassConfig*> GetFirstPassConfig(const Configurator& tables);
// The levels of a season's battle pass.
std::vector<const BattlePassConfig*> GetBattlePassConfig(const Configurator& tables, int passId);
