#pragma once

#include "engine/draw/draw_list.h"
#include "sim/map/map_grid.h"
#include "view/map/known_land.h"
#include "view/map/map_blocks.h"

// Marks the building land at the edge of the fog, next to open ground.
class GuideTiles : public Owner {
public:
    explicit GuideTiles(Scope& scene);

    static bool IsTileGuideTile(const MapGrid& grid, TileIndex tile);

private:
    void Draw(DrawList& list);

    const MapGrid& _grid;
    const Material& _material;
    MapBlocks<Mesh> _blocks;
};
