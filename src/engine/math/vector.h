#pragma once

#include <cmath>
#include <concepts>
#include <type_traits>

// In the world, a tile has a width of 1, and x points right, y up and z forward.

inline constexpr float Pi = 3.14159265358979f;
inline constexpr float Radians(float degrees) { return degrees * (Pi / 180); }
inline constexpr float Degrees(float radians) { return radians * (180 / Pi); }

struct Vector2 {
    float x = 0, y = 0;

    constexpr bool operator==(const Vector2&) const = default;
    constexpr Vector2 operator-() const { return {-x, -y}; }
    constexpr Vector2& operator+=(Vector2 v) { return x += v.x, y += v.y, *this; }
    constexpr Vector2& operator-=(Vector2 v) { return x -= v.x, y -= v.y, *this; }
    constexpr Vector2& operator*=(float s) { return x *= s, y *= s, *this; }
};

struct Vector3 {
    float x = 0, y = 0, z = 0;

    constexpr bool operator==(const Vector3&) const = default;
    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    constexpr Vector3& operator+=(Vector3 v) { return x += v.x, y += v.y, z += v.z, *this; }
    constexpr Vector3& operator-=(Vector3 v) { return x -= v.x, y -= v.y, z -= v.z, *this; }
    constexpr Vector3& operator*=(float s) { return x *= s, y *= s, z *= s, *this; }
};

struct Vector4 {
    float x = 0, y = 0, z = 0, w = 0;

    constexpr bool operator==(const Vector4&) const = default;
    constexpr Vector4 operator-() const { return {-x, -y, -z, -w}; }
    constexpr Vector4& operator+=(Vector4 v) { return x += v.x, y += v.y, z += v.z, w += v.w, *this; }
    constexpr Vector4& operator-=(Vector4 v) { return x -= v.x, y -= v.y, z -= v.z, w -= v.w, *this; }
    constexpr Vector4& operator*=(float s) { return x *= s, y *= s, z *= s, w *= s, *this; }
};

template <typename T>
concept FloatVector = requires(T v) {
    { v += v } -> std::same_as<T&>;
    { v *= 1.0f } -> std::same_as<T&>;
    v.x, v.y;
};

template <FloatVector V>
constexpr V operator+(V a, V b) {
    return a += b;
}
template <FloatVector V>
constexpr V operator-(V a, V b) {
    return a -= b;
}
// Without enable_if, Clang tries V = float and reports an error, despite the concept.
template <FloatVector V, std::enable_if_t<std::is_class_v<V>, int> = 0>
constexpr V operator*(V v, float s) {
    return v *= s;
}
template <FloatVector V, std::enable_if_t<std::is_class_v<V>, int> = 0>
constexpr V operator*(float s, V v) {
    return v *= s;
}
template <FloatVector V, std::enable_if_t<std::is_class_v<V>, int> = 0>
constexpr V operator/(V v, float s) {
    return v *= 1 / s;
}

constexpr float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
constexpr float Dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr float Dot(Vector4 a, Vector4 b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }
constexpr Vector3 Cross(Vector3 a, Vector3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

// Multiplies component by component.
constexpr Vector3 Scale(Vector3 a, Vector3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }

template <FloatVector V>
float Length(V v) {
    return std::sqrt(Dot(v, v));
}
template <FloatVector V>
float Distance(V a, V b) {
    return Length(a - b);
}

// A zero vector stays zero.
template <FloatVector V>
V Normalized(V v) {
    const float length = Length(v);
    return length > 0 ? v / length : V{};
}

constexpr float Lerp(float from, float to, float part) { return from + (to - from) * part; }
template <FloatVector V>
constexpr V Lerp(V from, V to, float part) {
    return from + (to - from) * part;
}
