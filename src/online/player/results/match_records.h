#pragma once

#include <string_view>

#include "online/backend/game_end_records.h"

class MatchView;
struct EndlessSavingDao;
struct FinishedEndlessLevel;

// Describes a match for the backend. `winCount` is the player's number of wins after this match.
GameEndMessage CollectGameEndMessage(const MatchView& match, int winCount);

// The results of a finished level, for its endless run. Leaves `money` at 0.
FinishedEndlessLevel CollectEndlessLevel(const MatchView& match);

EndlessGameEndMessage ToGameEndMessage(const EndlessSavingDao& run);

// The coins for a won level of an endless run: for the level, its waves and the time saved.
struct EndlessLevelCoins {
    int waveCount = 0;
    int realTime = 0;  // In whole seconds.
    int forLevel = 0, forWaves = 0, forTime = 0;

    int Total() const { return forLevel + forWaves + forTime; }
};
EndlessLevelCoins CountEndlessCoins(const MatchView& match);
