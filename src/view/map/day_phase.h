#pragma once

#include <span>

// A day or a night. They alternate, starting with a day.
struct DayPhase {
    int index = 0;  // 0 for the first day, 1 for the first night.
    int begin = 0;  // In seconds of the match.

    bool IsNight() const { return index % 2 != 0; }
};
// `lengths` has the seconds of each day and night. The last length repeats.
DayPhase DayPhaseAt(std::span<const int> lengths, int seconds);

// Returns the season, 0 or 1. It changes at each of the times in `changes`.
int SeasonAt(std::span<const int> changes, int seconds);
