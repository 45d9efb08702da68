#pragma once

#include "online/backend/game_end_records.h"
#include "sim/data/tables/configurator.h"

// A match's score, line by line, as its panel shows it: points, then factors. The total is the sum of all points,
// multiplied by all factors.
std::vector<ScoreUnit> ScoreMatch(const Configurator& tables, const GameEndMessage& match, int64_t player);
std::vector<ScoreUnit> ScoreEndlessRun(const Configurator& tables, const EndlessGameEndMessage& run);
int TotalScore(const std::vector<ScoreUnit>& lines);

// The experience of the player's town, rounded down.
float ExperienceIn(const GameEndMessage& match, int64_t player);

int PassExperience(const Configurator& tables, const std::vector<ScoreUnit>& lines, bool endless);

// Each player's total score, the highest first.
std::vector<PlayerScore> ComparePlayers(const Configurator& tables, const GameEndMessage& match,
                                        const std::vector<int64_t>& players);
