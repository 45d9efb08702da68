#pragma once

#include "engine/math/vector.h"

// A rotation. Positive turns about the vertical take +z towards +x.
struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    constexpr bool operator==(const Quaternion&) const = default;

    static Quaternion AroundAxis(Vector3 axis, float degrees);

    // Turned by `degrees` about z, then x, then y.
    static Quaternion FromEuler(Vector3 degrees);

    // The shortest turn that takes one direction to the other.
    static Quaternion Between(Vector3 from, Vector3 to);

    // +z looks along `forward`, +y as near to `up` as it can.
    static Quaternion Look(Vector3 forward, Vector3 up = {0, 1, 0});

    // Degrees about x, y and z, each in [0, 360), that FromEuler takes back to this rotation.
    Vector3 Euler() const;

    constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }
};

// Of length 1, as a rotation must be. Many products in a row drift away from it.
Quaternion Normalized(Quaternion q);

// First `b`, then `a`.
constexpr Quaternion operator*(Quaternion a, Quaternion b) {
    return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
            a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

constexpr Vector3 operator*(Quaternion q, Vector3 v) {
    const Vector3 axis = {q.x, q.y, q.z};
    const Vector3 twice = 2 * Cross(axis, v);
    return v + q.w * twice + Cross(axis, twice);
}

// Along the shorter way, at an even speed.
Quaternion Slerp(Quaternion from, Quaternion to, float part);
