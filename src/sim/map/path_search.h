#pragma once

#include <cstdlib>

#include "sim/map/map_grid.h"
#include "sim/map/priority_queue_arr.h"

// An A* search for one kind of walker.
class PathSearch {
public:
    struct Costs {
        bool avoidsHidden = true;
        const TileMap<int32_t>* obstacles = nullptr;  // An extra cost for each tile. Can be null.
    };

    PathSearch(const MapGrid& grid, NavMap map);

    // The least possible cost of a path between two tiles.
    static int Heuristic(TileIndex a, TileIndex b) { return std::abs(a.x - b.x) + std::abs(a.y - b.y); }

    // All tiles of the path, including both ends. Empty if there is no path.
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
    TileMap<uint8_t> _foundBy;  // The last search that found the tile, or Closed. Includes a closed rim around the map.
    uint8_t _search = 0;
    TileMap<int32_t> _costs;
    PriorityQueueArr<Place> _queue;
};
