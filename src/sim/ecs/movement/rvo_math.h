#pragma once

#include <array>
#include <span>

#include "sim/math/vectord.h"

// Optimal reciprocal collision avoidance (ORCA). Each neighbour or obstacle forbids the agent some velocities.
namespace RVOMath {

constexpr Fix Sqr(Fix value) { return value * value; }
constexpr Fix Det(Vector2d a, Vector2d b) { return a.x * b.y - a.y * b.x; }

// Positive if `point` is to the left of the line from a to b.
constexpr Fix LeftOf(Vector2d a, Vector2d b, Vector2d point) { return Det(a - point, b - a); }

constexpr Vector2d TurnedLeft(Vector2d v) { return {-v.y, v.x}; }
constexpr Vector2d TurnedRight(Vector2d v) { return {v.y, -v.x}; }

constexpr Fix DistSqPointLineSegment(Vector2d a, Vector2d b, Vector2d point) {
    const Fix along = Vector2d::Dot(point - a, b - a) / (b - a).SqrMagnitude();
    return Vector2d::DistanceSqr(point, along < 0 ? a : along > 1 ? b : a + along * (b - a));
}

// The directions of the two tangents from the origin to a circle around `offset`.
class Legs {
public:
    constexpr Legs(Vector2d offset, Fix radius)
        : _offset(offset),
          _radius(radius),
          _length(Mathd::Sqrt(offset.SqrMagnitude() - Sqr(radius))),
          _distanceSq(offset.SqrMagnitude()) {}

    constexpr Vector2d Left() const {
        return Vector2d(_offset.x * _length - _offset.y * _radius, _offset.x * _radius + _offset.y * _length) /
               _distanceSq;
    }
    constexpr Vector2d Right() const {
        return Vector2d(_offset.x * _length + _offset.y * _radius, -_offset.x * _radius + _offset.y * _length) /
               _distanceSq;
    }

private:
    Vector2d _offset;
    Fix _radius, _length;
    FixDivisor _distanceSq;
};

// A line through the plane of all velocities. It allows the velocities to its left.
struct Line {
    Vector2d Direction, Point;

    // Positive if the velocity is not allowed.
    constexpr Fix Violation(Vector2d velocity) const { return Det(Direction, Point - velocity); }
};

// The limits on one agent's velocity: at most twelve from blocked tiles, and eight from other agents.
class Lines {
public:
    void Add(const Line& line) {
        if (_count < _lines.size()) _lines[_count++] = line;
    }
    void KeepFirst(size_t count) { _count = count; }
    std::span<const Line> All() const { return {_lines.data(), _count}; }

private:
    std::array<Line, 20> _lines;
    size_t _count = 0;
};

}  // namespace RVOMath
