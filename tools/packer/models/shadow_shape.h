#pragma once

#include "engine/draw/mesh.h"

// Shadows are drawn from shapes with far fewer triangles than what throws them.

// A shape without what a shadow map cannot show: corners that lie close together become one.
MeshData WithoutDetails(const MeshData& mesh);

// For what stands still on the ground: only the triangles that add something to its shadow, wherever the sun stands.
// Windows and beams go, for the wall behind them throws the same shadow.
MeshData ShadowShapeOf(const MeshData& mesh);

// For trees and crops, which stand by the hundred: what is drawn of them from afar. Empty for everything else.
MeshData FarShapeOf(const MeshData& mesh);
