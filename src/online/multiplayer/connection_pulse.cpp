/*
 * Decides at each step whether to beat, wait or give up, and averages the round trips of the
 * echoes.
 */
#include "online/multiplayer/connection_pulse.h"

ConnectionPulse::Step ConnectionPulse::Next(int64_t now) {
    if (_lastEcho < 0 && now - _start >= FirstEchoTime) return Step::NobodyAnswers;
    if (now < _nextBeat) return Step::Wait;
    // Checked only when a beat is due. With beats at 6000, 7000 and 8000 and the last echo at
    // 5050, the loss shows at 8000.
    if (_lastEcho >= 0 && now - _lastEcho > LongestGap) return Step::ServerIsLost;
    _nextBeat = now + Interval;
    return Step::Beat;
}

bool ConnectionPulse::TakeEcho(int64_t sent, int64_t now) {
    const bool isFirst = _lastEcho < 0;
    _lastEcho = now;
    _roundTrips += now - sent;
    ++_count;
    // Rounds up: echoes of 20 and 25 ms give (45 + 1) / 2 = 23.
    _average = int((_roundTrips + _count - 1) / _count);
    if (_count > 5) {  // Subtracts the average in place of the oldest echo.
        _count = 5;
        _roundTrips -= _average;
    }
    return isFirst;
}
