#pragma once

#include <cstdint>

// When the next heartbeat leaves, how long its echo takes, and when the server counts as lost. In milliseconds.
class ConnectionPulse {
public:
    static constexpr int64_t Interval = 1000;
    static constexpr int64_t FirstEchoTime = 3000;  // A peer that has not answered by then is absent.
    static constexpr int64_t LongestGap = 2000;     // Between two echoes, once there was one.

    explicit ConnectionPulse(int64_t now) : _start(now), _nextBeat(now) {}

    enum class Step { Wait, Beat, NobodyAnswers, ServerIsLost };
    Step Next(int64_t now);

    // True for the first one.
    bool TakeEcho(int64_t sent, int64_t now);

    // Of about the last five echoes; -1 before the first.
    int AverageRoundTrip() const { return _average; }

private:
    const int64_t _start;
    int64_t _nextBeat;
    int64_t _lastEcho = -1;
    int64_t _roundTrips = 0;
    int _count = 0;
    int _average = -1;
};
