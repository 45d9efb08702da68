#pragma once

#include <string_view>

#include "online/backend/game_end_records.h"

class MatchView;
struct EndlessSavingDao;
struct FinishedEndlessLevel;

// `winCount` includes this match. The first two wins report fixed achievements that the menu's lessons need. Until the
// third win, lost matches report none.
GameEndMessage CollectGameEndMessage(const MatchView& match, int winCount);

// The results of a finished level, for its endless run. Leaves `money` at 0.
FinishedEndlessLevel CollectEndlessLevel(const MatchView& match);

EndlessGameEndMessage ToGameEndMessage(const EndlessSavingDao& run);

// The coins for a won level of an endless run: for the level, for each wave, and for each minute (rounded up) left
// until the last wave's time.
struct EndlessLevelCoins {
    int waveCount = 0;
    int realTime = 0;  // In whole seconds.
    int forLevel = 0, forWaves = 0, forTime = 0;

    int Total() const { return forLevel + forWaves + forTime; }
};
EndlessLevelCoins CountEndlessCoins(const MatchView& match);
