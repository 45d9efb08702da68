#pragma once

#include <algorithm>

#include "sim/ecs/base/enemy_grid.h"

// Calls `visit(enemy, squaredDistance)` for the enemies at most `distance` from a point. Can miss some of the farthest
// ones if `distance` is between 1 and 2.5.
void ForEachEnemyWithin(const EnemyGrid& grid, Vector2d point, Fix distance, auto&& visit) {
    const int reach = Mathd::CeilToInt(distance) + 1;
    if (!grid.MayHaveEnemies(point, reach)) return;
    const int middleX = Mathd::FloorToInt(point.x), middleZ = Mathd::FloorToInt(point.y);
    const Fix furthestCell = Fix(1.5) * Mathd::Max(distance, 1);
    for (int x = -reach; x < reach; ++x) {
        int z = reach;
        while (z >= 0 && x * x + z * z > furthestCell * furthestCell) --z;
        for (const QuadrantData& enemy : grid.Cells(middleX + x, middleZ - z, middleZ + std::min(z, reach - 1))) {
            const Fix squared = Vector2d::DistanceSqr(enemy.Position, point);
            if (squared <= distance * distance) visit(enemy, squared);
        }
    }
}

// Also counts enemies that can't be aimed at.
inline int CountEnemiesWithin(const EnemyGrid& grid, Vector2d point, Fix distance) {
    int count = 0;
    ForEachEnemyWithin(grid, point, distance, [&](const QuadrantData&, Fix) { ++count; });
    return count;
}
