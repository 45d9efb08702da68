#pragma once

#include <array>
#include <vector>

#include "engine/model/model.h"

// All parts of a model at rest as one list of triangles, whose corners know the part that moves them. The alpha of
// their colours is that of a BakedShape.
struct SkinnedVertex : Vertex {
    int bone = 0;
};
using SkinnedTriangle = std::array<SkinnedVertex, 3>;
using SkinnedMesh = std::vector<SkinnedTriangle>;

namespace MeshCombiner {

SkinnedMesh Combine(const Model& model);

}  // namespace MeshCombiner

namespace MeshSimplifier {

// Collapses edges of the smallest triangles until no more than that share of all is left.
SkinnedMesh Simplify(SkinnedMesh mesh, float quality);

// The mesh with one normal where corners meet, so that they can be shared.
SkinnedMesh Smoothed(SkinnedMesh mesh);

// The least that still has the body's size and colours: twelve triangles between eight corners.
SkinnedMesh Lump(const SkinnedMesh& mesh);

struct IndexedMesh {
    std::vector<SkinnedVertex> vertices;
    std::vector<uint32_t> indices;
};

// Corners with the same place and normal become one, unless their colours differ by more than the tolerance.
IndexedMesh ToMesh(const SkinnedMesh& mesh, float colorTolerance);

}  // namespace MeshSimplifier
