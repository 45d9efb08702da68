#pragma once

#include <array>

#include "engine/math/quaternion.h"

// A 4x4 transformation, stored by columns as on the GPU.
struct Matrix4 {
    std::array<Vector4, 4> columns = {Vector4{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

    constexpr bool operator==(const Matrix4&) const = default;

    // Scales, then rotates, then translates.
    static Matrix4 Placed(Vector3 position, Quaternion rotation = {}, Vector3 scale = {1, 1, 1});

    // From the world to the space of a camera, in which +z points forward.
    static Matrix4 View(Vector3 position, Quaternion rotation);

    // `fieldOfView` is the vertical angle in degrees. Depth runs from -1 (near) to 1 (far).
    static Matrix4 Perspective(float fieldOfView, float aspect, float near, float far);
    static Matrix4 Orthographic(float width, float height, float near, float far);

    Matrix4 Inverse() const;

    Vector3 Point(Vector3 point) const;          // For positions; without perspective division.
    Vector3 Direction(Vector3 direction) const;  // For directions; without translation.
};

Vector4 operator*(const Matrix4& m, Vector4 v);
Matrix4 operator*(const Matrix4& a, const Matrix4& b);  // Applies `b` first, then `a`.
