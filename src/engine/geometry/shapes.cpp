#include "engine/geometry/shapes.h"

#include <algorithm>
#include <limits>

std::optional<float> DistanceTo(const Box& box, const Ray& ray) {
    if (box.size == Vector3{}) return {};
    const Vector3 origin = box.rotation.Inverse() * (ray.origin - box.center);
    const Vector3 direction = box.rotation.Inverse() * ray.direction;
    float enter = -std::numeric_limits<float>::infinity(), leave = -enter;
    for (const auto axis : {&Vector3::x, &Vector3::y, &Vector3::z}) {
        const float half = std::abs(box.size.*axis) / 2;
        if (direction.*axis == 0) {
            if (std::abs(origin.*axis) > half) return {};
            continue;
        }
        const float one = (-half - origin.*axis) / direction.*axis, other = (half - origin.*axis) / direction.*axis;
        enter = std::max(enter, std::min(one, other));
        leave = std::min(leave, std::max(one, other));
    }
    if (enter < 0 || enter > leave) return {};
    return enter;
}

bool Overlap(const Box& box, Vector3 sphereCenter, float radius) {
    if (box.size == Vector3{}) return false;
    const Vector3 center = box.rotation.Inverse() * (sphereCenter - box.center);
    Vector3 outside;
    for (const auto axis : {&Vector3::x, &Vector3::y, &Vector3::z}) {
        outside.*axis = std::max(0.0f, std::abs(center.*axis) - std::abs(box.size.*axis) / 2);
    }
    return Dot(outside, outside) <= radius * radius;
}
