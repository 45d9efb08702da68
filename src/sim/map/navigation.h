#pragma once

#include "sim/map/map_grid.h"
#include "sim/map/priority_queue_arr.h"

struct NavPath {
    int tileCount = 0;             // With both ends; 0 when there is no way.
    std::vector<Vector3d> points;  // Where it begins, turns and ends.
};

// Finds ways over the land and places to stand: match.Need<Navigation>().
class Navigation {
public:
    explicit Navigation(const MapGrid& grid);

    // A cheap way from tile to tile, over hidden land only where no other leads there. The weight of the first tile
    // does not matter: whoever stands there can leave.
    NavPath GetPathFromToInMap(TileIndex start, TileIndex end, NavMap map);

    // The tiles around a building from which somebody can work on it.
    std::vector<TileIndex> GetOutlineWalkableIndexedByIndex(TileIndex index, int width, NavMap map) const;

    // A place near `target` for each soldier group, by its width; fewer when there is no more room. None stands on an
    // obstacle. Soldiers want their places one tile further left and down than they stand.
    std::vector<TileIndex> FindSoldierPositionsInMapWithSortedWidthList(const std::vector<int>& widths,
                                                                        TileIndex target,
                                                                        const std::vector<TileIndex>& obstacles) const;

    // After a tile was closed or opened for good in the weights.
    void ForgetRegions() { _regions = {}; }

private:
    struct Reached {
        int search = 0;  // The one that the cost belongs to.
        int cost = 0;
    };

    bool CanReach(TileIndex start, TileIndex end, NavMap map);
    bool Search(TileIndex start, TileIndex end, NavMap map);
    std::vector<TileIndex> WalkBack(TileIndex start, TileIndex end) const;

    const MapGrid& _grid;
    std::array<TileMap<int32_t>, 2>
        _regions;  // Of tiles that hang together, by NavMap; empty until they are asked for.
    TileMap<Reached> _reached;
    int _search = 0;
    PriorityQueueArr<int> _queue;  // The places of tiles.
};
