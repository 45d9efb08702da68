#pragma once

#include <vector>

#include "engine/math/vector.h"

enum class PathShape { Straight, Curved };

// A way through points, in straight lines or rounded.
class Path {
public:
    Path() = default;
    Path(const std::vector<Vector3>& points, PathShape shape);

    // After a part of the whole length; before the start and past the end the way does not go on.
    Vector3 At(float part) const;

private:
    struct Corner {
        Vector3 point;
        float distance;  // From the start, along the way.
    };
    void Add(Vector3 point);

    std::vector<Corner> _corners;
};
