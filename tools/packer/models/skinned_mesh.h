#pragma once

#include <array>
#include <vector>

#include "engine/model/model.h"

// In the mesh of a figure, the colour's alpha is the glow at night, or -1 for the team's colour.
struct SkinnedVertex : Vertex {
    int bone = 0;  // The bone that moves the vertex.
};
using SkinnedTriangle = std::array<SkinnedVertex, 3>;
using SkinnedMesh = std::vector<SkinnedTriangle>;  // Triangles of a model in its rest pose.

namespace MeshCombiner {

SkinnedMesh Combine(const Model& model);

}  // namespace MeshCombiner

namespace MeshSimplifier {

// Collapses edges of the smallest triangles until only the given share of all triangles is left.
SkinnedMesh Simplify(SkinnedMesh mesh, float quality);

// Averages the normals of triangles that meet at a corner, so that they can share the corner.
SkinnedMesh Smoothed(SkinnedMesh mesh);

// The coarsest shape that still has the body's size and main colour.
SkinnedMesh Lump(const SkinnedMesh& mesh);

struct IndexedMesh {
    std::vector<SkinnedVertex> vertices;
    std::vector<uint32_t> indices;
};

// Merges corners with the same place, normal and bone if their colours are alike.
IndexedMesh ToMesh(const SkinnedMesh& mesh, float colorTolerance);

}  // namespace MeshSimplifier
