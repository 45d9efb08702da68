#pragma once

#include <optional>
#include <span>

#include "sim/map/dynamic_obstacles.h"
#include "sim/map/path_search.h"

template <typename Point>
struct NavPathOf {
    int tileCount = 0;          // With both ends; 0 when there is no way.
    std::vector<Point> points;  // Where it begins, turns and ends.
};
using NavPath = NavPathOf<Vector3d>;

// Finds ways over the land and places to stand: match.Need<Navigation>().
class Navigation {
public:
    explicit Navigation(const MapGrid& grid) : _grid(grid), _obstacles(grid.Width()) {}

    // A cheap way from tile to tile, over hidden land only where no other leads there. The weight of the first tile
    // does not matter: a closed tile can be left.
    NavPath GetPathFromToInMap(TileIndex start, TileIndex end, NavMap map) const;
    NavPathOf<Vector3> GetPathFromToInMapFloat(TileIndex start, TileIndex end, NavMap map) const;

    // The middles of all tiles of a way, for which hidden land is as good as any. Empty when there is none.
    std::vector<Vector3> GetPathFromToInMapNoCut(TileIndex start, TileIndex end, NavMap map) const;

    // Of any line, the points where it begins, turns and ends.
    static std::vector<Vector3> CutPath(std::span<const Vector3> line);

    // From a to b by x and y alone, of length 1; zero where they hardly differ.
    static Vector2 getDiffVector2(Vector3 a, Vector3 b);

    // Ways bend round an obstacle, wherever `findTile` then finds it. In a match it may look at shared state only.
    void AddDynamicObstacle(const Owner& obstacle, std::function<TileIndex()> findTile) {
        _obstacles.Add(obstacle, std::move(findTile));
    }
    void RemoveDynamicObstacle(const Owner& obstacle) { _obstacles.Remove(obstacle); }
    int GetTileWeightIncludeDynamics(TileIndex tile, NavMap map) const;  // A blocked tile stays blocked.

    // The tiles around a building from which it can be worked on.
    std::vector<TileIndex> GetOutlineWalkableIndexedByIndex(TileIndex index, int width, NavMap map) const;

    // A place near `target` for each soldier group, by its width; fewer when there is no more room. They do not lie on
    // an obstacle. Soldiers want their places one tile further left and down than they stand.
    std::vector<TileIndex> FindSoldierPositionsInMapWithSortedWidthList(const std::vector<int>& widths,
                                                                        TileIndex target,
                                                                        const std::vector<TileIndex>& obstacles) const;

    // After a tile was closed or opened in the weights.
    void ForgetRegions(NavMap map) { _searches[size_t(map)].reset(); }

private:
    std::vector<TileIndex> FindTiles(TileIndex start, TileIndex end, NavMap map, bool avoidsHidden) const;

    const MapGrid& _grid;
    DynamicObstacles _obstacles;

    // By NavMap, made at the first search. Scratch space of the main thread: no way depends on those found before
    // it, so the screen may search too.
    mutable std::array<std::optional<PathSearch>, 2> _searches;
};
