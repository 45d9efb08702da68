#pragma once

#include <optional>

#include "sim/map/path_search.h"

struct NavPath {
    int tileCount = 0;             // With both ends; 0 when there is no way.
    std::vector<Vector3d> points;  // Where it begins, turns and ends.
};

// Finds ways over the land and places to stand: match.Need<Navigation>().
class Navigation {
public:
    explicit Navigation(const MapGrid& grid) : _grid(grid) {}

    // A cheap way from tile to tile, over hidden land only where no other leads there. The weight of the first tile
    // does not matter: whoever stands there can leave.
    NavPath GetPathFromToInMap(TileIndex start, TileIndex end, NavMap map) const;

    // The tiles around a building from which somebody can work on it.
    std::vector<TileIndex> GetOutlineWalkableIndexedByIndex(TileIndex index, int width, NavMap map) const;

    // A place near `target` for each soldier group, by its width; fewer when there is no more room. None stands on an
    // obstacle. Soldiers want their places one tile further left and down than they stand.
    std::vector<TileIndex> FindSoldierPositionsInMapWithSortedWidthList(const std::vector<int>& widths,
                                                                        TileIndex target,
                                                                        const std::vector<TileIndex>& obstacles) const;

    // After a tile was closed or opened in the weights.
    void ForgetRegions(NavMap map) { _searches[size_t(map)].reset(); }

private:
    const MapGrid& _grid;

    // By NavMap, made when somebody first walks. Scratch space of the main thread: no way depends on those found before
    // it, so the screen may search too.
    mutable std::array<std::optional<PathSearch>, 2> _searches;
};
