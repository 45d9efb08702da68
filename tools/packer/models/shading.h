#pragma once

#include <span>
#include <vector>

#include "engine/draw/mesh.h"

// A coloured face in its place in the model.
struct PaintedFace {
    std::vector<Vector3> corners;  // Clockwise where it is seen.
    std::vector<Color> colors;     // One a corner.
    float soft = 0;                // How far its edges to others of the same shape are smoothed away.
    int shape = 0;
    float glow = 0, sway = 0;
};

// Makes faces a mesh. Those that the others hide from every camera above are left out, and the soft shadows that lie
// under eaves, in corners and along the ground are painted into the colours, for they cost nothing there. `solid` is
// what throws them.
MeshData Shade(std::span<const PaintedFace> faces, std::span<const PaintedFace> solid);
