#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"

// The targets that a match can record for an achievement: ids or keys. Empty for an unknown key.
std::vector<std::string> GetAchievementTargetListByKey(const Configurator& tables, std::string_view achievementKey);

// The row for the target, or the row for "all" targets. Null if there is neither.
const AchievementConfig* GetAchievementConfig(const Configurator& tables, std::string_view key,
                                              std::string_view target);
