#pragma once

#include "engine/draw/mesh.h"

// Shadows are drawn from shapes with far fewer triangles than the visible models.

// Merges corners that are so near to each other that a shadow hardly shows the difference.
MeshData WithoutDetails(const MeshData& mesh);

// For buildings and other fixed objects: keeps only triangles that add to the shadow from some position of the sun.
MeshData ShadowShapeOf(const MeshData& mesh);

// For trees and crops, which are numerous: the shape that is drawn from afar. Empty for small plants and for all other
// meshes.
MeshData FarShapeOf(const MeshData& mesh);
