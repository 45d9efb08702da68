#pragma once

#include "engine/math/vector.h"

// A rotation. A positive angle about the y axis turns +z towards +x.
struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    constexpr bool operator==(const Quaternion&) const = default;

    static Quaternion AroundAxis(Vector3 axis, float degrees);

    // Rotates about z, then x, then y.
    static Quaternion FromEuler(Vector3 degrees);

    // The shortest turn that takes one direction to the other.
    static Quaternion Between(Vector3 from, Vector3 to);

    // Turns +z to `forward`, and +y as near to `up` as possible.
    static Quaternion Look(Vector3 forward, Vector3 up = {0, 1, 0});

    // The angles for FromEuler, in degrees, each from 0 to 360.
    Vector3 Euler() const;

    constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }
};

// Sets the length to 1. Rotations need this after many products in a row, because of rounding errors.
Quaternion Normalized(Quaternion q);

// Applies `b` first, then `a`.
constexpr Quaternion operator*(Quaternion a, Quaternion b) {
    return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
            a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

constexpr Vector3 operator*(Quaternion q, Vector3 v) {
    const Vector3 axis = {q.x, q.y, q.z};
    const Vector3 twice = 2 * Cross(axis, v);
    return v + q.w * twice + Cross(axis, twice);
}

// Interpolates along the shorter way, at constant speed.
Quaternion Slerp(Quaternion from, Quaternion to, float part);
