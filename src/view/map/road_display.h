#pragma once

#include <array>

#include "engine/base/scope.h"
#include "engine/draw/draw_list.h"
#include "engine/model/models.h"
#include "sim/map/map_grid.h"
#include "view/map/map_blocks.h"

// Draws the town's roads. They look better with each level of the headquarters.
class RoadDisplay : public Owner {
public:
    explicit RoadDisplay(Scope& scene);

    // A Patch closes the gap between four road tiles.
    enum Shape { Alone, End, Straight, Bend, Fork, Crossing, Patch, ShapeCount };
    struct Piece {
        Shape shape;
        int quarterTurns;  // Clockwise.
        bool operator==(const Piece&) const = default;
    };
    static Piece PieceAt(const MapGrid& grid, TileIndex tile);

private:
    using Block = std::array<std::vector<Matrix4>, ShapeCount>;

    static bool IsRoad(const MapGrid& grid, TileIndex tile);
    void TakeLevel(int level);
    void Draw(DrawList& list);

    const MapGrid& _grid;
    Models& _models;
    std::array<const Mesh*, ShapeCount> _meshes = {};
    Material _material{"standard"};
    MapBlocks<Block> _blocks;
};
