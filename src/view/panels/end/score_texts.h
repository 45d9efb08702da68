#pragma once

#include <optional>
#include <string>

#include "engine/base/scope.h"
#include "online/backend/game_messages.h"
#include "online/backend/room_messages.h"
#include "sim/data/localization.h"

// What the lines of a finished match's score say.

// A factor that changes nothing is left out.
bool IsScoreShown(const ScoreUnit& line);

// "Enemies sent back: 512". `place` is the player's among all who have contributed, if that is known.
std::string DescribeScore(const Scope& scope, const ScoreUnit& line, std::optional<size_t> place);

// The player's place in his last battle, and what it changed.
std::string DescribeBattleResult(const Localization& texts, const UserBattleInfo& battle);
