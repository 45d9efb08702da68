#pragma once

#include <cmath>
#include <utility>

#include "engine/math/color.h"
#include "engine/math/quaternion.h"

// What a tween changes.
class Motion {
public:
    virtual ~Motion() = default;
    virtual void Begin() = 0;  // Once, when the tween first runs: the time to look where the value starts.
    virtual void Show(float part) = 0;
};

// What lies between two values, or beyond them.
template <typename T>
T Between(T from, T to, float part) {
    return Lerp(from, to, part);
}
inline int Between(int from, int to, float part) { return int(std::lround(from + (double(to) - from) * part)); }
inline Quaternion Between(Quaternion from, Quaternion to, float part) { return Slerp(from, to, part); }

template <typename T, typename Getter, typename Setter>
class ValueMotion final : public Motion {
public:
    ValueMotion(Getter get, Setter set, T end) : _get(std::move(get)), _set(std::move(set)), _end(end) {}

    void Begin() override { _start = _get(); }
    void Show(float part) override { _set(Between(_start, _end, part)); }

private:
    Getter _get;
    Setter _set;
    T _start{}, _end;
};
