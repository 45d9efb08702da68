#pragma once

#include <string_view>
#include <vector>

#include "sim/core/match_setup.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/data/tables/configurator.h"

// The effects of a difficulty, and of a level within it.

// The EnemyGenerateConfig::mode of a difficulty's waves. The first level of difficulty 0 has other waves.
std::string_view GetDifficultyMode(const Configurator& tables, int difficulty);

// In an endless difficulty, health, attack and score keep growing beyond the listed levels.
Fix GetEnemyHpMult(const Configurator& tables, int difficulty, int level);
Fix GetEnemyAttackMult(const Configurator& tables, int difficulty, int level);
Fix GetEnemyMovingMult(const Configurator& tables, int difficulty, int level);
float GetScoreMult(const Configurator& tables, int difficulty, int level);

float GetRecommondCardLevel(const Configurator& tables, int difficulty, int level);

// The factor for the health of a player's buildings.
Fix GetBuildingHealthMult(const Configurator& tables, int highestDifficulty);

// How often a player must win at this level to unlock the next one.
int GetNeedStars(const Configurator& tables, int difficulty, int level);
bool HasDifficultyLevel(const Configurator& tables, int difficulty, int level);

// The special rules of a difficulty in a match of this mode.
std::vector<const DifficultySelectionConfig*> GetDifficultySelectionsByDifficulty(const Configurator& tables,
                                                                                  int difficulty, GameMode mode);

// Levels beyond the list get its last entry. 1 for an empty list.
Fix RatioAtLevel(const std::vector<Fix>& ratios, int level);
