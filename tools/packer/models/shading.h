#pragma once

#include <span>
#include <vector>

#include "engine/draw/mesh.h"

// A coloured face in the model's coordinates.
struct PaintedFace {
    std::vector<Vector3> corners;  // Clockwise from the visible side.
    std::vector<Color> colors;     // One for each corner.
    float soft = 0;                // How strongly the edges to other faces of the same shape are smoothed.
    int shape = 0;
    float glow = 0, sway = 0;
};

// Turns `faces` into a mesh. Leaves out faces that no camera above can see. The faces in `solid` cast soft shadows.
MeshData Shade(std::span<const PaintedFace> faces, std::span<const PaintedFace> solid);
