#pragma once

#include <algorithm>
#include <vector>

#include "sim/map/map_algorithms.h"

// The tile itself and those up to `reach` around it, the nearest first.
inline std::vector<TileIndex> TilesAround(TileIndex middle, int reach) {
    std::vector<TileIndex> tiles = MapAlgorithms::GetItemCoveredIndexByIndex(middle, 2 * reach + 1);
    std::ranges::stable_sort(tiles, {}, [middle](TileIndex tile) {
        const TileIndex way = tile - middle;
        return way.x * way.x + way.y * way.y;
    });
    return tiles;
}
