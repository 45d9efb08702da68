#pragma once

#include "packer/models/recipe.h"

// A flat face of a shape.
struct Face {
    std::vector<Vector3> corners;  // Clockwise from the visible side.
    size_t kind = 0;               // The index of its colour in the part's list.
    float shade = 1;               // The brightness of that colour.
};

// The faces of a part. Empty for groups, models and spots. Throws CellError if a shape has too few points.
std::vector<Face> ShapeOf(const PartRecipe& part);
