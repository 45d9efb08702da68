#pragma once

#include <string_view>
#include <vector>

#include "sim/core/match_setup.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/data/tables/configurator.h"

// The effects of a difficulty, and of a level within it. Unknown difficulties and levels have no effect.

// The mode of a difficulty's waves.
std::string_view GetDifficultyMode(const Configurator& tables, int difficulty);

// Factors on the rows of enemies, and on the score. Beyond the levels that an endless difficulty lists, health, attack
// and score go on growing.
Fix GetEnemyHpMult(const Configurator& tables, int difficulty, int level);
Fix GetEnemyAttackMult(const Configurator& tables, int difficulty, int level);
Fix GetEnemyMovingMult(const Configurator& tables, int difficulty, int level);
float GetScoreMult(const Configurator& tables, int difficulty, int level);

// The average level of the cards that a level of a difficulty takes.
float GetRecommondCardLevel(const Configurator& tables, int difficulty, int level);

// The highest difficulty that a player has unlocked strengthens all his buildings.
Fix GetBuildingHealthMult(const Configurator& tables, int highestDifficulty);

// The wins at a level that unlock the next one, and whether there is such a level.
int GetNeedStars(const Configurator& tables, int difficulty, int level);
bool HasDifficultyLevel(const Configurator& tables, int difficulty, int level);

// The special rules that a difficulty has in a match of this mode, and their part in its score.
std::vector<const DifficultySelectionConfig*> GetDifficultySelectionsByDifficulty(const Configurator& tables,
                                                                                  int difficulty, GameMode mode);

// The entry of a list by levels. Levels beyond its end take the last one; an empty list gives 1.
Fix RatioAtLevel(const std::vector<Fix>& ratios, int level);
