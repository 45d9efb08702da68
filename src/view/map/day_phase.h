#pragma once

#include <span>

// Days and nights alternate, starting with a day. `lengths` has their seconds; the last one repeats.
struct DayPhase {
    int index = 0;  // The number of phases before it.
    int begin = 0;  // In seconds of the match.

    bool IsNight() const { return index % 2 != 0; }
};
DayPhase DayPhaseAt(std::span<const int> lengths, int seconds);

// Returns the season, 0 or 1. It changes at each of the times in `changes`.
int SeasonAt(std::span<const int> changes, int seconds);
