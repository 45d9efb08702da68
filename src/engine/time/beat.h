#pragma once

// Asked in each frame, it says yes at first, and then once in so many seconds of the clock that it is told.
class Beat {
public:
    bool IsDue(double now, double seconds) {
        if (now < _last + seconds) return false;
        _last = now;
        return true;
    }

private:
    double _last = -1e9;
};
