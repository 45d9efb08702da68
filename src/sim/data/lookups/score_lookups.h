#pragma once

#include <climits>
#include <functional>

#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"

// The reward of the highest step that the score reaches. Null below the first step.
const EndlessRewardConfig* GetEndlessRewardConfigByScore(const Configurator& tables, int score);

// If `count` is too high for the table, returns the last row.
const ExploreBoxConfig* GetExploreBoxConfigByCount(const Configurator& tables, int count);

struct BattleDivisionInfo {
    int Division = 0;
    int SubDivision = 0;
    int Star = 0;
    int MaxStar = 0;  // The number of stars in each subdivision of this division.
};
BattleDivisionInfo GetBattleDivisionInfoByScore(const Configurator& tables, int score);

// Where a division score places a player. Divisions count from 1, subdivisions from 0.
struct DivisionPlace {
    int division = 1;
    int subDivision = 0;
};
DivisionPlace GetDivisionByScore(const Configurator& tables, int score);

// The score that this row of the settlement table adds in a division. 0 for an unknown division.
int GetAddingScore(const DivisionRankLine& line, int division);

// The change of a player's division score at the end of a ranking period. Place 0 is the last in the group.
int GetSettlementScore(const Configurator& tables, int placeFromBelow, int division);

// Draws the leader buffs for a match, and returns their ids.
std::vector<int> RandomLeaderBuffList(const Configurator& tables, int environmentId,
                                      const std::function<int32_t()>& random, int highestDifficulty = INT_MAX);
