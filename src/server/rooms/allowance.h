#pragma once

#include <algorithm>
#include <cstdint>

// A token bucket: holds at most `most`, and gains `perSecond` each second. Times are in milliseconds.
class Allowance {
public:
    Allowance(int64_t most, int64_t perSecond) : _most(most * 1000), _perSecond(perSecond), _left(_most) {}

    bool IsLeft(int64_t now) {
        _left = std::min(_most, _left + (now - _countedAt) * _perSecond);
        _countedAt = now;
        return _left > 0;
    }

    // May spend more than is left.
    void Spend(int64_t amount) { _left -= amount * 1000; }

private:
    int64_t _most, _perSecond;  // `_most` and `_left` are stored in thousandths.
    int64_t _left;
    int64_t _countedAt = 0;
};
