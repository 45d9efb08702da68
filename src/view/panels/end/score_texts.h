#pragma once

#include <optional>
#include <string>

#include "engine/base/scope.h"
#include "online/backend/game_messages.h"
#include "online/backend/room_messages.h"
#include "sim/data/localization.h"

// Texts for the score of a finished match.

// False for the lines "reborn", "win" and "difficulty" if their factor is 1.
bool IsScoreShown(const ScoreUnit& line);

// For example "Enemies sent back: 512". `place` is the player's rank, if it is known.
std::string DescribeScore(const Scope& scope, const ScoreUnit& line, std::optional<size_t> place);

// The player's rank in his last battle, and how it changed his score.
std::string DescribeBattleResult(const Localization& texts, const UserBattleInfo& battle);
