#pragma once

#include "online/backend/game_end_records.h"
#include "sim/data/tables/configurator.h"

// The lines of a score: points, then factors. The total is the sum of the points times all factors.
std::vector<ScoreUnit> ScoreMatch(const Configurator& tables, const GameEndMessage& match, int64_t player);
std::vector<ScoreUnit> ScoreEndlessRun(const Configurator& tables, const EndlessGameEndMessage& run);
int TotalScore(const std::vector<ScoreUnit>& lines);

// The experience that the player gained in the match, rounded down.
float ExperienceIn(const GameEndMessage& match, int64_t player);

int PassExperience(const Configurator& tables, const std::vector<ScoreUnit>& lines, bool endless);

// Each player's total score, the highest first.
std::vector<PlayerScore> ComparePlayers(const Configurator& tables, const GameEndMessage& match,
                                        const std::vector<int64_t>& players);
