#pragma once

#include <functional>
#include <vector>

#include "engine/base/owner.h"
#include "sim/map/tile_map.h"

// Things that move about and make the tile under them harder to pass. Each is forgotten when its owner ends.
class DynamicObstacles {
public:
    static constexpr int Weight = 10;  // Of each.

    explicit DynamicObstacles(int mapWidth) : _mapWidth(mapWidth) {}

    // One an owner: a second changes nothing.
    void Add(const Owner& owner, std::function<TileIndex()> findTile);
    void Remove(const Owner& owner);

    // What they add to each tile where they stand now; null while they add nothing.
    const TileMap<int32_t>* Recount() const;

private:
    struct DynamicObstacle {
        OwnerRef owner;
        std::function<TileIndex()> findTile;
    };

    int _mapWidth;
    std::vector<DynamicObstacle> _obstacles;
    mutable TileMap<int32_t> _weights;        // As last counted. Made for the first obstacle.
    mutable std::vector<TileIndex> _counted;  // Where they are not 0.
};
