#include "sim/ecs/base/enemy_grid.h"

EnemyGrid::EnemyGrid(int) {}

std::span<const QuadrantData> EnemyGrid::Cells(int, int, int) const { return {}; }

bool EnemyGrid::MayHaveEnemies(Vector2d, int) const { return false; }
