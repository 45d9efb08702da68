#pragma once

#include <array>
#include <vector>

#include "engine/model/model.h"

// A SkinnedMesh is a whole model in its rest pose, as a list of triangles. Each vertex names the bone that moves it.
// The alpha of its colour means the same as in a BakedShape.
struct SkinnedVertex : Vertex {
    int bone = 0;
};
using SkinnedTriangle = std::array<SkinnedVertex, 3>;
using SkinnedMesh = std::vector<SkinnedTriangle>;

namespace MeshCombiner {

SkinnedMesh Combine(const Model& model);

}  // namespace MeshCombiner

namespace MeshSimplifier {

// Collapses edges of the smallest triangles until only the given share of all triangles is left.
SkinnedMesh Simplify(SkinnedMesh mesh, float quality);

// Gives corners at the same place one normal, so that they can be shared.
SkinnedMesh Smoothed(SkinnedMesh mesh);

// The coarsest shape that still has the body's size and colours: twelve triangles between eight corners.
SkinnedMesh Lump(const SkinnedMesh& mesh);

struct IndexedMesh {
    std::vector<SkinnedVertex> vertices;
    std::vector<uint32_t> indices;
};

// Merges corners with the same place and normal, unless their colours differ by more than the tolerance.
IndexedMesh ToMesh(const SkinnedMesh& mesh, float colorTolerance);

}  // namespace MeshSimplifier
