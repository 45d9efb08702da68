#pragma once

#include "sim/map/map_algorithms.h"
#include "sim/map/tile_map.h"

inline constexpr int FarAway = 999999;

// Goes on from the tiles of `front` to all that can be reached from them side by side, each one step further away than
// the tile before it. Enters only tiles that are FarAway yet.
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

// The first of the four sides, as a place in NeighborOffsetList4, on which the way is shorter, or -1.
inline int ShorterSide(const TileMap<int>& distances, TileIndex tile) {
    for (int side = 0; side < 4; ++side) {
        if (distances.Get(tile + MapAlgorithms::NeighborOffsetList4[size_t(side)], FarAway) < distances[tile])
            return side;
    }
    return -1;
}
