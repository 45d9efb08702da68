#pragma once

// Limits how often something runs: IsDue returns true at the first call, then at most once every `seconds`.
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
