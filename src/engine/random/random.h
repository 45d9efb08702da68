#pragma once

#include <random>

#include "engine/math/vector.h"

// Draws different numbers in each run. If all players need the same numbers, use SeededRandom.
class Random {
public:
    // From `lower` to `upper`. Int only returns `upper` if both are equal.
    int Int(int lower, int upper);
    float Float(float lower, float upper);

    Vector2 InUnitCircle();

private:
    std::mt19937 _numbers{std::random_device()()};
};
