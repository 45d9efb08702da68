#pragma once

#include <string_view>
#include <vector>

#include "sim/core/match_setup.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/tables/configurator.h"

// Look-ups that are more than a table's At or Find. Lists are in the table's order, and point into it.

// The kind of land that the menus name for a generator.
std::string_view GetMapGeneratorKeyById(int generatorId);

// Empty for an id without a row.
std::string_view GetEnvironmentKeyById(const Configurator& tables, int environmentId);

// The maps from which a new town of a difficulty draws its own.
std::vector<const MapConfig*> GetFreeMaps(const Configurator& tables, int difficulty);

// The level that is upgraded to this one; null for a building's first.
const BuildingConfig* GetLevelBefore(const Configurator& tables, const BuildingConfig& level);

// Throws AbsentError for an id without a row.
std::string_view GetEnemyGroupKey(const Configurator& tables, int enemyId);

// The leader buffs that come with a difficulty, and all that a player has who has unlocked up to one.
std::vector<const LeaderBuffConfig*> GetLeaderBuffListByDiffculty(const Configurator& tables, int difficulty);
std::vector<const LeaderBuffConfig*> GetAvailableLeaderBuffList(const Configurator& tables, int highestDifficulty);

// The cards that every player begins with, all at one level.
std::vector<CardItemData> GetDefaultCards(const Configurator& tables, int level = 0);

// The levels of a player's first pass, and of a season's.
std::vector<const BattlePassConfig*> GetFirstPassConfig(const Configurator& tables);
std::vector<const BattlePassConfig*> GetBattlePassConfig(const Configurator& tables, int passId);
