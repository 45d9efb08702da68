#pragma once

#include <climits>
#include <functional>

#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"

// What a score, a count or the luck of the draw gives, by rules that several rows decide together.

// The reward of the highest step that the score reaches; null below the first.
const EndlessRewardConfig* GetEndlessRewardConfigByScore(const Configurator& tables, int score);

// More than the table has count as its last row.
const ExploreBoxConfig* GetExploreBoxConfigByCount(const Configurator& tables, int count);

struct BattleDivisionInfo {
    int Division = 0;
    int SubDivision = 0;
    int Star = 0;
    int MaxStar = 0;  // Of this division's steps.
};
BattleDivisionInfo GetBattleDivisionInfoByScore(const Configurator& tables, int score);

// A place in all players' ranking, by the division score.
struct DivisionPlace {
    int division = 1;
    int subDivision = 0;
};
DivisionPlace GetDivisionByScore(const Configurator& tables, int score);

// What a line adds in a division; 0 for one that it does not have.
int GetAddingScore(const DivisionRankLine& line, int division);

// What the settlement adds for a place in the group, counted from the last one. Places past the table get its last row.
int GetSettlementScore(const Configurator& tables, int placeFromBelow, int division);

// The ids of the leader buffs of a match. The same random numbers give the same buffs.
std::vector<int> RandomLeaderBuffList(const Configurator& tables, int environmentId,
                                      const std::function<int32_t()>& random, int highestDifficulty = INT_MAX);
