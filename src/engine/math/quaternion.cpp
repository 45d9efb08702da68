#include "engine/math/quaternion.h"

#include <algorithm>

namespace {

// The rotation that turns +x, +y and +z to the given directions.
Quaternion FromAxes(Vector3 right, Vector3 up, Vector3 forward) {
    const float trace = right.x + up.y + forward.z;
    if (trace > 0) return Normalized({up.z - forward.y, forward.x - right.z, right.y - up.x, trace + 1});
    if (right.x > up.y && right.x > forward.z) {
        return Normalized({1 + right.x - up.y - forward.z, right.y + up.x, forward.x + right.z, up.z - forward.y});
    }
    if (up.y > forward.z) {
        return Normalized({right.y + up.x, 1 + up.y - right.x - forward.z, up.z + forward.y, forward.x - right.z});
    }
    return Normalized({forward.x + right.z, up.z + forward.y, 1 + forward.z - right.x - up.y, right.y - up.x});
}

float FullTurn(float degrees) {
    const float turned = std::fmod(degrees, 360.0f);
    return turned < 0 ? turned + 360 : turned;
}

}  // namespace

Quaternion Normalized(Quaternion q) {
    const float length = std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
    return {q.x / length, q.y / length, q.z / length, q.w / length};
}

Quaternion Quaternion::AroundAxis(Vector3 axis, float degrees) {
    const float half = Radians(degrees) / 2;
    const Vector3 part = Normalized(axis) * std::sin(half);
    return {part.x, part.y, part.z, std::cos(half)};
}

Quaternion Quaternion::FromEuler(Vector3 degrees) {
    return AroundAxis({0, 1, 0}, degrees.y) * AroundAxis({1, 0, 0}, degrees.x) * AroundAxis({0, 0, 1}, degrees.z);
}

Quaternion Quaternion::Between(Vector3 from, Vector3 to) {
    from = Normalized(from);
    to = Normalized(to);
    const float cosine = Dot(from, to);
    if (cosine < -0.99999f) {  // Opposite directions: any perpendicular axis will do.
        const Vector3 across = std::abs(from.x) < 0.9f ? Vector3{1, 0, 0} : Vector3{0, 1, 0};
        return AroundAxis(Cross(from, across), 180);
    }
    const Vector3 axis = Cross(from, to);
    return Normalized({axis.x, axis.y, axis.z, 1 + cosine});
}

Quaternion Quaternion::Look(Vector3 forward, Vector3 up) {
    forward = Normalized(forward);
    if (forward == Vector3{}) return {};
    const Vector3 right = Normalized(Cross(up, forward));
    if (right == Vector3{}) return Between({0, 0, 1}, forward);
    return FromAxes(right, Cross(forward, right), forward);
}

Vector3 Quaternion::Euler() const {
    const Vector3 forward = *this * Vector3{0, 0, 1};
    const float pitch = std::asin(std::clamp(-forward.y, -1.0f, 1.0f));
    float yaw, roll;
    if (std::abs(forward.y) > 0.99999f) {  // Looking straight up or down: all turning counts as yaw.
        const Vector3 right = *this * Vector3{1, 0, 0};
        yaw = std::atan2(-right.z, right.x);
        roll = 0;
    } else {
        yaw = std::atan2(forward.x, forward.z);
        const Vector3 right = *this * Vector3{1, 0, 0};
        const Vector3 up = *this * Vector3{0, 1, 0};
        roll = std::atan2(right.y, up.y);
    }
    return {FullTurn(Degrees(pitch)), FullTurn(Degrees(yaw)), FullTurn(Degrees(roll))};
}

Quaternion Slerp(Quaternion from, Quaternion to, float part) {
    float cosine = from.x * to.x + from.y * to.y + from.z * to.z + from.w * to.w;
    const float sign = cosine < 0 ? -1.0f : 1.0f;
    cosine = std::min(1.0f, cosine * sign);
    float keep = 1 - part, take = part;
    if (cosine < 0.9995f) {
        const float angle = std::acos(cosine), sine = std::sin(angle);
        keep = std::sin(keep * angle) / sine;
        take = std::sin(take * angle) / sine;
    }
    take *= sign;
    return Normalized({from.x * keep + to.x * take, from.y * keep + to.y * take, from.z * keep + to.z * take,
                       from.w * keep + to.w * take});
}
