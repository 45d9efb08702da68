#pragma once

#include "engine/time/frame_clock.h"

// Real time at a speed of its own. So a test with threads and sockets, which cannot move a clock by hand, plays hours
// in minutes. A thread that waits by it has to sleep that much shorter.
class ScaledTime : public TimeSource {
public:
    explicit ScaledTime(double speed = 1) : _speed(speed), _start(_realTime.Seconds()) {}

    double Seconds() const override { return _speed * (_realTime.Seconds() - _start); }
    double Speed() const { return _speed; }

private:
    const SteadyTime _realTime;
    const double _speed, _start;
};
