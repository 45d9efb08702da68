#include "view/map/day_phase.h"

#include <algorithm>

DayPhase DayPhaseAt(std::span<const int> lengths, int seconds) {
    DayPhase phase;
    for (const int length : lengths) {
        if (seconds < phase.begin + length) return phase;
        phase.begin += length;
        ++phase.index;
    }
    if (lengths.empty() || lengths.back() <= 0) return phase;
    const int repeated = (seconds - phase.begin) / lengths.back();
    return {phase.index + repeated, phase.begin + repeated * lengths.back()};
}

int SeasonAt(std::span<const int> changes, int seconds) {
    return int(std::ranges::upper_bound(changes, seconds) - changes.begin()) % 2;
}
