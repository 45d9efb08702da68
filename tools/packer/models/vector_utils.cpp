/*
 * Projects unit vectors onto a disc and packs both coordinates into one number, with x in the high
 * digit and y in the low digit of base 32. Decoding splits the digits again and lifts the point
 * back onto the sphere. A second group of functions works with two angles instead.
 */
#include "packer/models/vector_utils.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace VectorUtils {

constexpr float HalfTurn = std::numbers::pi_v<float>;

float EncodeFloat3ToFloat1(Vector3 normal) {
    if (normal.z < -0.9999f) normal = {0, 0.0141f, -0.9999f};  // The projection is undefined at the pole itself.
    const float scale = std::sqrt(8 * normal.z + 8);
    const float a = std::clamp(normal.x / scale + 0.5f, 0.0f, 1.0f),
                b = std::clamp(normal.y / scale + 0.5f, 0.0f, 1.0f);
    // Rounding `a` down keeps its fraction out of the low digit. For +z both are 0.5, which gives
    // (15.5 + 15 * 32) / 1023, about 0.484.
    return (b * 31 + std::floor(a * 31) * 32) / 1023;
}

Vector2 DecodeFloat1ToFloat2(float packed) {
    const float whole = packed * 1024, high = std::floor(whole / 32);
    return Vector2{high, whole - high * 32} / 31.5f;
}

Vector3 DecodeFloat2ToFloat3(Vector2 projected) {
    // Points outside the disc are treated as its rim, so that the root below stays real: (1, 1)
    // gives 8, limited to 4, and decodes to -z.
    const float x = projected.x * 4 - 2, y = projected.y * 4 - 2, squared = std::min(x * x + y * y, 4.0f);
    const float scale = std::sqrt(1 - squared / 4);
    const Vector3 normal = {x * scale, y * scale, 1 - squared / 2};
    return Length(normal) > 1 ? Normalized(normal) : normal;
}

Vector2 Float3ToFloat2(Vector3 vector) {
    const float length = std::hypot(vector.x, vector.y);
    const float angle = length > 0.00001f ? std::acos(vector.x / length) : 0;
    return {std::nearbyint(((vector.z < 0 ? -angle : angle) / HalfTurn + 1) * 0.5f * 15),
            std::nearbyint(std::acos(std::clamp(vector.y, -1.0f, 1.0f)) / HalfTurn * 15)};
}

Vector2 FloatToFloat2(float packed) { return Vector2{std::fmod(packed * 256, 16.0f), std::floor(packed * 16)} / 15; }

Vector3 Float2ToFloat3(Vector2 angles) {
    const float around = 2 * HalfTurn * angles.x - HalfTurn, radius = 1 - std::abs(2 * angles.y - 1);
    const Vector3 vector = {radius * std::sin(around), 1 - 2 * angles.y, radius * std::cos(around + HalfTurn)};
    return Length(vector) > 0.00001f ? Normalized(vector) : Vector3();
}

}  // namespace VectorUtils
