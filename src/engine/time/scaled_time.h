#pragma once

#include "engine/time/frame_clock.h"

// Real time multiplied by a speed, so that tests can play hours in minutes.
// A thread that waits for a time of this clock must divide its sleep by the speed.
class ScaledTime : public TimeSource {
public:
    explicit ScaledTime(double speed = 1) : _speed(speed), _start(_realTime.Seconds()) {}

    double Seconds() const override { return _speed * (_realTime.Seconds() - _start); }
    double Speed() const { return _speed; }

private:
    const SteadyTime _realTime;
    const double _speed, _start;
};
