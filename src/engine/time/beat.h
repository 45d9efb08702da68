#pragma once

// IsDue is true at the first call, then once every `seconds` on the clock that gives `now`.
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
