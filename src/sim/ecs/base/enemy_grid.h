#pragma once

#include <span>

#include "engine/ecs/entity.h"
#include "sim/math/vectord.h"

// An enemy as it stood when the tick's passes began.
struct QuadrantData {
    Vector2d Position;
    Entity Enemy;
    bool InsideMap = false;  // On an unlocked tile.
    bool Invincible = false;
};

// The living enemies on the ground, by the cell [x, x + 1) by [z, z + 1) in which they stand. EnemySpaceDivisionSystem
// fills it first thing in a tick's passes, and it stays so until the next tick's.
class EnemyGrid {
public:
    explicit EnemyGrid(int mapWidth);

    // Those of the cells (x, firstZ) to (x, lastZ), cell after cell and in the order of the entities. Takes any cells.
    std::span<const QuadrantData> Cells(int x, int firstZ, int lastZ) const;

    // False only where the square of cells is empty; much cheaper than looking.
    bool MayHaveEnemies(Vector2d middle, int reach) const;
};
