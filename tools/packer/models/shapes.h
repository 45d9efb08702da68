#pragma once

#include "packer/models/recipe.h"

// A flat face of a shape.
struct Face {
    std::vector<Vector3> corners;  // Clockwise where it is seen.
    size_t kind = 0;               // Which of the part's colours it takes.
    float shade = 1;               // How bright that colour is here.
};

// The faces of a part that is a shape itself; empty for the others. Throws CellError.
std::vector<Face> ShapeOf(const PartRecipe& part);
