#pragma once

#include <functional>
#include <vector>

#include "engine/base/owner.h"
#include "sim/map/tile_map.h"

// Moving objects that make the tile below them harder to pass. An obstacle ends with its owner.
class DynamicObstacles {
public:
    static constexpr int Weight = 10;

    explicit DynamicObstacles(int mapWidth) : _mapWidth(mapWidth) {}

    // An owner has only one obstacle: a second is ignored.
    void Add(const Owner& owner, std::function<TileIndex()> findTile);
    void Remove(const Owner& owner);

    // The weights that the obstacles add. Null if there are no obstacles on the map.
    const TileMap<int32_t>* Recount() const;

private:
    struct DynamicObstacle {
        OwnerRef owner;
        std::function<TileIndex()> findTile;
    };

    int _mapWidth;
    std::vector<DynamicObstacle> _obstacles;
    mutable TileMap<int32_t> _weights;
    mutable std::vector<TileIndex> _counted;  // The tiles whose weight is not 0.
};
