#pragma once

#include <span>
#include <vector>

#include "engine/base/scope.h"
#include "engine/draw/material.h"
#include "engine/draw/mesh.h"
#include "engine/routine/routine.h"
#include "sim/map/map_grid.h"

// A line on the ground around tiles.
class FogSearchLine : public Owner {
public:
    explicit FogSearchLine(Scope& scene);

    // Replaces the line drawn before.
    void DrawLine(std::span<const TileIndex> tiles);
    void DrawLine(std::span<const Vector3> points);

    // Like DrawLine, but the line grows point by point. Start the routine with this object as its owner.
    Routine DelayDrawLine(std::vector<Vector3> points);

    // Returns a single closed outline of the tiles, with its last point twice. It starts at open ground if possible.
    static std::vector<Vector3> CalculateLinePoints(const MapGrid& grid, std::span<const TileIndex> tiles);

private:
    const MapGrid& _grid;
    Mesh _line;
    Material _material{"line"};
};
