#pragma once

#include <span>

// Days and nights follow each other, a day first. `lengths` are their seconds in turn; the last one repeats.
struct DayPhase {
    int index = 0;  // How many have passed.
    int begin = 0;  // In seconds of the match.

    bool IsNight() const { return index % 2 != 0; }
};
DayPhase DayPhaseAt(std::span<const int> lengths, int seconds);

// There are two seasons, which change at each of these seconds.
int SeasonAt(std::span<const int> changes, int seconds);
