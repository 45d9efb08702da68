#pragma once

#include <cmath>
#include <utility>

#include "engine/math/color.h"
#include "engine/math/quaternion.h"

// Changes something in the course of a tween.
class Motion {
public:
    virtual ~Motion() = default;
    virtual void Begin() = 0;  // Called once, when the tween first runs.
    virtual void Show(float part) = 0;
};

// Interpolates between two values, and beyond them.
template <typename T>
struct Way {
    T from{}, to{};
    T At(float part) const { return Lerp(from, to, part); }
};

template <>
struct Way<int> {
    int from = 0, to = 0;
    int At(float part) const { return int(std::lround(from + (double(to) - from) * part)); }
};

// Interpolates between two rotations like Slerp, but computes the axis only once.
template <>
struct Way<Quaternion> {
    Way() = default;
    Way(Quaternion start, Quaternion end) : from(start) {
        const Quaternion turn = start.Inverse() * end;
        const Vector3 sine = turn.w < 0 ? Vector3{-turn.x, -turn.y, -turn.z} : Vector3{turn.x, turn.y, turn.z};
        axis = Normalized(sine);
        halfAngle = std::atan2(Length(sine), std::abs(turn.w));
    }
    Quaternion At(float part) const {
        const Vector3 sine = axis * std::sin(halfAngle * part);
        return from * Quaternion{sine.x, sine.y, sine.z, std::cos(halfAngle * part)};
    }

    Quaternion from;
    Vector3 axis;
    float halfAngle = 0;
};

template <typename T, typename Getter, typename Setter>
class ValueMotion final : public Motion {
public:
    ValueMotion(Getter get, Setter set, T end) : _get(std::move(get)), _set(std::move(set)), _end(end) {}

    void Begin() override { _way = {_get(), _end}; }
    void Show(float part) override { _set(part == 1 ? _end : _way.At(part)); }

private:
    Getter _get;
    Setter _set;
    T _end;
    Way<T> _way;
};
