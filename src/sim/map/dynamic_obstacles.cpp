#include "sim/map/dynamic_obstacles.h"

#include <algorithm>

void DynamicObstacles::Add(const Owner& owner, std::function<TileIndex()> findTile) {
    std::erase_if(_obstacles, [](const DynamicObstacle& obstacle) { return !obstacle.owner.Alive(); });
    if (std::ranges::find(_obstacles, OwnerRef(owner), &DynamicObstacle::owner) != _obstacles.end()) return;
    if (_weights.Width() == 0) _weights = TileMap<int32_t>(_mapWidth);
    _obstacles.push_back({owner, std::move(findTile)});
}

void DynamicObstacles::Remove(const Owner& owner) {
    std::erase_if(_obstacles, [&](const DynamicObstacle& obstacle) { return obstacle.owner == owner; });
}

const TileMap<int32_t>* DynamicObstacles::Recount() const {
    for (const TileIndex tile : _counted) _weights[tile] = 0;
    _counted.clear();
    for (const DynamicObstacle& obstacle : _obstacles) {
        if (!obstacle.owner.Alive()) continue;
        const TileIndex tile = obstacle.findTile();
        if (!_weights.Contains(tile)) continue;
        _weights[tile] += Weight;
        _counted.push_back(tile);
    }
    return _counted.empty() ? nullptr : &_weights;
}
