#pragma once

#include <vector>

#include "engine/math/vector.h"

enum class PathShape { Straight, Curved };

class Path {
public:
    Path() = default;
    Path(const std::vector<Vector3>& points, PathShape shape);

    // The point after a part of the whole length. Clamped to the start and the end.
    Vector3 At(float part) const;

private:
    struct Corner {
        Vector3 point;
        float distance;  // From the start, along the path.
    };
    void Add(Vector3 point);

    std::vector<Corner> _corners;
};
