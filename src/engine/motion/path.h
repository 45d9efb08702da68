#pragma once

#include <vector>

#include "engine/math/vector.h"

enum class PathShape { Straight, Curved };

class Path {
public:
    Path() = default;
    Path(const std::vector<Vector3>& points, PathShape shape);

    // The point at a fraction of the path's length. Below 0 it is the start, above 1 the end.
    Vector3 At(float part) const;

private:
    struct Corner {
        Vector3 point;
        float distance;  // From the start, along the path.
    };
    void Add(Vector3 point);

    std::vector<Corner> _corners;
};
