#pragma once

#include <string_view>

#include "online/backend/game_end_records.h"

class MatchView;
struct EndlessSavingDao;
struct FinishedEndlessLevel;

// What a finished match has to tell the backend.

// `winCount` are the player's wins with this one. The first two report fixed achievements, on which the menu's lessons
// build; before them, a lost match reports no achievement.
GameEndMessage CollectGameEndMessage(const MatchView& match, int winCount);

// What the level on the screen adds to its endless run. It has brought no money yet.
FinishedEndlessLevel CollectEndlessLevel(const MatchView& match);

EndlessGameEndMessage ToGameEndMessage(const EndlessSavingDao& run);

// Coins of an endless run for a level that was won: for that, for each wave, and for each minute that was begun before
// the last wave was due.
struct EndlessLevelCoins {
    int waveCount = 0;
    int realTime = 0;  // Whole seconds that the level took.
    int forLevel = 0, forWaves = 0, forTime = 0;

    int Total() const { return forLevel + forWaves + forTime; }
};
EndlessLevelCoins CountEndlessCoins(const MatchView& match);
