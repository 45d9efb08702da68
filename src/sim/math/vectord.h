#pragma once

#include "engine/math/vector.h"
#include "sim/math/mathd.h"

// A tile of the map, or any other cell of a grid.
struct TileIndex {
    int32_t x = 0, y = 0;

    constexpr bool operator==(const TileIndex&) const = default;
    constexpr TileIndex operator+(TileIndex v) const { return {x + v.x, y + v.y}; }
    constexpr TileIndex operator-(TileIndex v) const { return {x - v.x, y - v.y}; }
    RECORD(TileIndex, x, y)
};

template <>
struct std::hash<TileIndex> {
    size_t operator()(TileIndex tile) const { return std::hash<int64_t>()(int64_t(tile.y) << 32 | uint32_t(tile.x)); }
};

struct Vector2d {
    static const Vector2d Zero, One, Up, Right;

    Fix x, y;

    constexpr Vector2d() = default;
    constexpr Vector2d(Fix x, Fix y) : x(x), y(y) {}
    constexpr Vector2d(TileIndex tile) : x(tile.x), y(tile.y) {}  // NOLINT: gives the tile's middle.

    constexpr bool operator==(const Vector2d&) const = default;
    constexpr Vector2d operator-() const { return {-x, -y}; }
    constexpr Vector2d operator+(Vector2d v) const { return {x + v.x, y + v.y}; }
    constexpr Vector2d operator-(Vector2d v) const { return {x - v.x, y - v.y}; }
    constexpr Vector2d operator*(Fix s) const { return {x * s, y * s}; }
    constexpr Vector2d operator/(const FixDivisor& s) const { return {x / s, y / s}; }
    constexpr Vector2d operator/(Fix s) const { return *this / FixDivisor(s); }
    friend constexpr Vector2d operator*(Fix s, Vector2d v) { return v * s; }

    constexpr Fix SqrMagnitude() const { return x * x + y * y; }
    constexpr Fix Magnitude() const { return Mathd::Sqrt(SqrMagnitude()); }
    constexpr Vector2d Normalized() const { return *this / Magnitude(); }  // Zero stays zero.

    static constexpr Fix Dot(Vector2d a, Vector2d b) { return a.x * b.x + a.y * b.y; }
    static Fix Distance(Vector2d a, Vector2d b) { return (a - b).Magnitude(); }
    static constexpr Fix DistanceSqr(Vector2d a, Vector2d b) { return (a - b).SqrMagnitude(); }

    std::string ToString() const { return "(" + x.ToString() + ", " + y.ToString() + ")"; }
    RECORD(Vector2d, x, y)
};

inline constexpr Vector2d Vector2d::Zero{0, 0}, Vector2d::One{1, 1}, Vector2d::Up{0, 1}, Vector2d::Right{1, 0};

struct Vector3d {
    static const Vector3d Zero, One, NegativeOne, Forward, Back, Up, Down, Left, Right, fwd;

    Fix x, y, z;

    constexpr Vector3d() = default;
    constexpr Vector3d(Fix x, Fix y, Fix z) : x(x), y(y), z(z) {}
    constexpr Vector3d(Vector2d v) : x(v.x), y(v.y) {}  // NOLINT

    constexpr bool operator==(const Vector3d&) const = default;
    constexpr Vector3d operator-() const { return {-x, -y, -z}; }
    constexpr Vector3d operator+(Vector3d v) const { return {x + v.x, y + v.y, z + v.z}; }
    constexpr Vector3d operator-(Vector3d v) const { return {x - v.x, y - v.y, z - v.z}; }
    constexpr Vector3d operator*(Fix s) const { return {x * s, y * s, z * s}; }
    constexpr Vector3d operator/(Fix s) const { return {x / s, y / s, z / s}; }
    friend constexpr Vector3d operator*(Fix s, Vector3d v) { return v * s; }

    constexpr Fix SqrMagnitude() const { return Dot(*this, *this); }
    Fix Magnitude() const { return Mathd::Sqrt(SqrMagnitude()); }
    Vector3d Normalized() const { return *this / Magnitude(); }  // Zero stays zero.

    static constexpr Fix Dot(Vector3d a, Vector3d b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
    static Fix Distance(Vector3d a, Vector3d b) { return (a - b).Magnitude(); }
    static constexpr Vector3d Cross(Vector3d a, Vector3d b) {
        return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
    }

    // Rotates `v` about the unit vector `axis`. The angle is in radians.
    static Vector3d RotateAround(Vector3d v, Vector3d axis, Fix angle);

    // In degrees.
    static Fix Angle(Vector3d from, Vector3d to);

    // For display only.
    Vector3 ToVector3() const { return {float(x), float(y), float(z)}; }

    std::string ToString() const { return "(" + x.ToString() + ", " + y.ToString() + ", " + z.ToString() + ")"; }
    RECORD(Vector3d, x, y, z)
};

inline constexpr Vector3d Vector3d::Zero{0, 0, 0}, Vector3d::One{1, 1, 1}, Vector3d::NegativeOne{-1, -1, -1};
inline constexpr Vector3d Vector3d::Forward{0, 0, 1}, Vector3d::Back{0, 0, -1}, Vector3d::fwd = Forward;
inline constexpr Vector3d Vector3d::Up{0, 1, 0}, Vector3d::Down{0, -1, 0};
inline constexpr Vector3d Vector3d::Left{-1, 0, 0}, Vector3d::Right{1, 0, 0};

namespace Mathd {

inline Fix Distance(Vector3d a, Vector3d b) { return Vector3d::Distance(a, b); }

}  // namespace Mathd

namespace BezierUtil {

// A quadratic Bezier curve. Curves that are only drawn use engine/math/bezier_util.h.
Vector3d Bezier2(Vector3d start, Vector3d control, Vector3d end, Fix t);

}  // namespace BezierUtil
