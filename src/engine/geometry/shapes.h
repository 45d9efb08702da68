#pragma once

#include <optional>

#include "engine/math/quaternion.h"

// A half-line. Its direction has length 1.
struct Ray {
    Vector3 origin;
    Vector3 direction;

    Vector3 At(float distance) const { return origin + direction * distance; }
};

// A box with any rotation. A box of size zero is never hit.
struct Box {
    Vector3 center;
    Quaternion rotation;
    Vector3 size;
};

// Returns the distance at which the ray enters the box. Nullopt if it misses or begins inside.
std::optional<float> DistanceTo(const Box& box, const Ray& ray);

bool Overlap(const Box& box, Vector3 sphereCenter, float radius);
