#pragma once

#include <algorithm>

#include "engine/math/vector.h"

// An axis-aligned box that grows with each included point. It begins empty, with `low` above `high`.
struct Bounds {
    Vector3 low = {1e9f, 1e9f, 1e9f}, high = {-1e9f, -1e9f, -1e9f};

    void Include(Vector3 point) {
        low = {std::min(low.x, point.x), std::min(low.y, point.y), std::min(low.z, point.z)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y), std::max(high.z, point.z)};
    }

    Vector3 Size() const { return high - low; }
    Vector3 Center() const { return (low + high) / 2; }
};
