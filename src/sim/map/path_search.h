#pragma once

#include <cstdlib>

#include "sim/map/map_grid.h"
#include "sim/map/priority_queue_arr.h"

// Searches ways for one kind of walker. Knows from the beginning which tiles are closed and which hang together.
class PathSearch {
public:
    // What a step costs apart from the ground.
    struct Costs {
        bool avoidsHidden = true;
        const TileMap<int32_t>* obstacles = nullptr;  // Added to the weights.
    };

    PathSearch(const MapGrid& grid, NavMap map);

    // The least that a way between two tiles can cost.
    static int Heuristic(TileIndex a, TileIndex b) { return std::abs(a.x - b.x) + std::abs(a.y - b.y); }

    // All tiles of the way, both ends included; empty when there is no way, which it tells without a search.
    std::vector<TileIndex> Find(TileIndex start, TileIndex end, Costs costs);

private:
    struct Place {
        int16_t x, y;
    };

    bool CanReach(TileIndex start, TileIndex end) const;
    void Search(TileIndex start, TileIndex end, Costs costs);
    std::vector<TileIndex> WalkBack(TileIndex start, TileIndex end) const;

    const TileMap<TileState>& _state;
    const TileMap<int16_t>& _weights;
    TileMap<int32_t> _regions;
    TileMap<uint8_t> _foundBy;  // The number of a search, or Closed. Its rim is closed, so that no step leaves the map.
    uint8_t _search = 0;
    TileMap<int32_t> _costs;  // Of the tiles that it found.
    PriorityQueueArr<Place> _queue;
};
