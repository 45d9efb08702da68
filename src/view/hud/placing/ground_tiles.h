#pragma once

#include <algorithm>
#include <vector>

#include "engine/draw/draw_list.h"
#include "sim/math/vectord.h"

// Coloured squares on the ground, one per tile. Their owner draws them.
class GroundTiles {
public:
    GroundTiles();

    void Paint(TileIndex tile, Color color);
    void PaintAll(Color color) { std::ranges::fill(_colors, color); }
    bool Contains(TileIndex tile) const;
    void Remove(TileIndex tile);
    void Clear();

    // `origin` is the place of the tile (0, 0).
    void Draw(DrawList& list, Vector3 origin) const;

private:
    Mesh _square;
    Material _material{"flat", Blend::Mixed};
    std::vector<TileIndex> _tiles;
    std::vector<Color> _colors;            // One per tile.
    mutable std::vector<Matrix4> _places;  // Reused by Draw.
};
