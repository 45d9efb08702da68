#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"

// What an achievement's key counts, and which row counts it.

// The texts that a match records as targets of that key. Empty for an unknown key.
std::vector<std::string> GetAchievementTargetListByKey(const Configurator& tables, std::string_view achievementKey);

// The target's own row, or else the one for "all" targets. Null without either.
const AchievementConfig* GetAchievementConfig(const Configurator& tables, std::string_view key,
                                              std::string_view target);
