#pragma once

#include <random>

#include "engine/math/vector.h"

// The ordinary generator: for looks, and for new seeds. What several players or a replay must draw alike comes from a
// SeededRandom.
class Random {
public:
    // In [lower, upper); `lower` if they are equal.
    int Int(int lower, int upper);
    float Float(float lower, float upper);

    Vector2 InUnitCircle();

private:
    std::mt19937 _numbers{std::random_device()()};
};
