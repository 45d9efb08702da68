#pragma once

#include <algorithm>
#include <atomic>
#include <utility>

#include "engine/time/scaled_time.h"

// A clock that runs faster than the machine's, but waits for a test that falls behind.
class PacedTime : public ScaledTime {
public:
    using ScaledTime::ScaledTime;

    double Seconds() const override { return _now; }
    // Call it in each turn of the test's loop.
    void GoOn() {
        constexpr double LongestStep = 0.05;  // Half the time between two frames of the room.
        const double before = std::exchange(_clock, ScaledTime::Seconds());
        _now = _now + std::min(_clock - before, LongestStep);
    }

private:
    double _clock = 0;
    std::atomic<double> _now = 0;
};
