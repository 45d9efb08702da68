#pragma once

#include "sim/map/map_algorithms.h"
#include "sim/map/tile_map.h"

// Numbers the connected regions of a map from 1. Tiles that are not open have 0.
template <typename IsOpen>
TileMap<int32_t> NumberRegions(int width, IsOpen&& isOpen) {
    TileMap<int32_t> regions(width);
    std::vector<TileIndex> found;
    int32_t last = 0;
    const auto enter = [&](TileIndex tile) {
        regions[tile] = last;
        found.push_back(tile);
    };
    ForEachTile(width, [&](TileIndex first) {
        if (regions[first] || !isOpen(first)) return;
        ++last;
        for (enter(first); !found.empty();) {
            const TileIndex tile = found.back();
            found.pop_back();
            for (const TileIndex offset : MapAlgorithms::NeighborOffsetList4) {
                const TileIndex next = tile + offset;
                if (regions.Contains(next) && !regions[next] && isOpen(next)) enter(next);
            }
        }
    });
    return regions;
}
