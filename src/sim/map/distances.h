#pragma once

#include "sim/map/map_algorithms.h"
#include "sim/map/tile_map.h"

inline constexpr int FarAway = 999999;

// Sets the distances of the tiles that can be reached from `front` without diagonal steps.
// Changes only tiles whose distance is FarAway.
template <typename CanEnter>
void SpreadDistances(TileMap<int>& distances, std::vector<TileIndex> front, CanEnter&& canEnter) {
    for (size_t place = 0; place < front.size(); ++place) {
        const TileIndex tile = front[place];
        for (const TileIndex offset : MapAlgorithms::NeighborOffsetList4) {
            const TileIndex next = tile + offset;
            if (distances.Get(next, 0) != FarAway || !canEnter(next)) continue;
            distances[next] = distances[tile] + 1;
            front.push_back(next);
        }
    }
}

// The index in NeighborOffsetList4 of the first neighbour with a smaller distance, or -1.
inline int ShorterSide(const TileMap<int>& distances, TileIndex tile) {
    for (int side = 0; side < 4; ++side) {
        if (distances.Get(tile + MapAlgorithms::NeighborOffsetList4[size_t(side)], FarAway) < distances[tile])
            return side;
    }
    return -1;
}
