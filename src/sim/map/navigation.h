#pragma once

#include <optional>
#include <span>

#include "sim/map/dynamic_obstacles.h"
#include "sim/map/path_search.h"

template <typename Point>
struct NavPathOf {
    int tileCount = 0;          // Includes both ends. 0 if there is no path.
    std::vector<Point> points;  // The start, the turning points and the end.
};
using NavPath = NavPathOf<Vector3d>;

// Finds paths over the land, and positions for soldiers.
class Navigation {
public:
    explicit Navigation(const MapGrid& grid) : _grid(grid), _obstacles(grid.Width()) {}

    // Returns a cheap path between two tiles. Hidden tiles cost much more than free ones.
    NavPath GetPathFromToInMap(TileIndex start, TileIndex end, NavMap map) const;
    NavPathOf<Vector3> GetPathFromToInMapFloat(TileIndex start, TileIndex end, NavMap map) const;

    // A point for each tile of a path, which may cross hidden land. Empty if there is no path.
    std::vector<Vector3> GetPathFromToInMapNoCut(TileIndex start, TileIndex end, NavMap map) const;

    // Reduces a line to its start, its turning points and its end.
    static std::vector<Vector3> CutPath(std::span<const Vector3> line);

    // The unit vector from a to b, by x and y alone. Zero if the points are almost equal.
    static Vector2 getDiffVector2(Vector3 a, Vector3 b);

    // Makes the tile that `findTile` returns harder to pass. In a match, this must be the same tile on every device.
    void AddDynamicObstacle(const Owner& obstacle, std::function<TileIndex()> findTile) {
        _obstacles.Add(obstacle, std::move(findTile));
    }
    void RemoveDynamicObstacle(const Owner& obstacle) { _obstacles.Remove(obstacle); }
    int GetTileWeightIncludeDynamics(TileIndex tile, NavMap map) const;  // A blocked tile stays blocked.

    std::vector<TileIndex> GetOutlineWalkableIndexedByIndex(TileIndex index, int width, NavMap map) const;

    // Finds a place near `target` for each soldier, or fewer if there is no room.
    // The places are SoldierCells, not tiles.
    std::vector<TileIndex> FindSoldierPositionsInMapWithSortedWidthList(const std::vector<int>& widths,
                                                                        TileIndex target,
                                                                        const std::vector<TileIndex>& obstacles) const;

    // To be called when a tile is blocked or unblocked.
    void ForgetRegions(NavMap map) { _searches[size_t(map)].reset(); }

private:
    std::vector<TileIndex> FindTiles(TileIndex start, TileIndex end, NavMap map, bool avoidsHidden) const;

    const MapGrid& _grid;
    DynamicObstacles _obstacles;

    // Indexed by NavMap, and made when first needed. Only the main thread may search.
    mutable std::array<std::optional<PathSearch>, 2> _searches;
};
