#pragma once

#include "engine/draw/mesh.h"

// Simpler shapes of models, for their shadows and for the view from afar.

// Merges corners that are so near to each other that a shadow hardly shows the difference.
MeshData WithoutDetails(const MeshData& mesh);

// A simpler shape that casts about the same shadow.
MeshData ShadowShapeOf(const MeshData& mesh);

// A simpler shape for drawing `mesh` from afar. Empty for meshes that need none.
MeshData FarShapeOf(const MeshData& mesh);
