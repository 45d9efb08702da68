#pragma once

#include <cstdint>

// Times the heartbeats and tells when the server is lost. All times are in milliseconds.
class ConnectionPulse {
public:
    static constexpr int64_t Interval = 1000;
    static constexpr int64_t FirstEchoTime = 3000;  // If there is no echo by then, the server counts as absent.
    static constexpr int64_t LongestGap = 2000;     // If the last echo is older than this, the server is lost.

    explicit ConnectionPulse(int64_t now) : _start(now), _nextBeat(now) {}

    enum class Step { Wait, Beat, NobodyAnswers, ServerIsLost };
    Step Next(int64_t now);

    // Returns whether this was the first echo.
    bool TakeEcho(int64_t sent, int64_t now);

    // The average of about the last five echoes; -1 before the first.
    int AverageRoundTrip() const { return _average; }

private:
    const int64_t _start;
    int64_t _nextBeat;
    int64_t _lastEcho = -1;
    int64_t _roundTrips = 0;
    int _count = 0;
    int _average = -1;
};
