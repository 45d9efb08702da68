#pragma once

#include <algorithm>
#include <span>
#include <vector>

#include "engine/ecs/entity.h"
#include "sim/math/vectord.h"

class JobWorkers;

// An enemy's entry in EnemyGrid. Updated once in each tick.
struct QuadrantData {
    Vector2d Position;
    Entity Enemy;
    bool InsideMap = false;  // On an unlocked tile.
    bool Invincible = false;

    bool CanBeAimedAt() const { return InsideMap && !Invincible; }
};

// How an enemy moves. Its neighbours use this to avoid it.
struct AgentMotion {
    Vector2d Velocity;
    Fix Radius;
    Fix Weight;  // 0 while the enemy is locked: it does not give way.
};

// The living enemies on the ground, in cells of 1 x 1. Refilled in each tick.
class EnemyGrid {
public:
    static constexpr int Margin = 64;  // In cells. Enemies farther off the map are left out.

    explicit EnemyGrid(int mapWidth);

    // The enemies in the cells (x, firstZ) to (x, lastZ). Cells may be off the map.
    std::span<const QuadrantData> Cells(int x, int firstZ, int lastZ) const;

    // Whether an enemy is in one of the cells around `middle`, up to `reach` cells away.
    bool MayHaveEnemies(Vector2d middle, int reach) const;

    // The enemies in the grid, column by column.
    std::span<const QuadrantData> All() const { return _enemies; }
    std::span<const AgentMotion> Motions() const { return _motions; }  // In the order of All().

    // To refill the grid, call Begin, then Put for each enemy, then Sort. Put may run in parallel. Each enemy needs its
    // own number below `count`.
    void Begin(int count);
    void Put(int number, const QuadrantData& enemy, const AgentMotion& motion);
    void Sort(JobWorkers& workers);

private:
    struct Cell {
        int column = -1;  // An index into _columns. -1: the enemy is not in the grid.
        int z = 0;
    };

    // A column has only the cells from its first enemy to its last.
    struct Column {
        int firstZ = 0, endZ = 0;
        int firstCell = 0;  // An index into _starts.
    };

    struct Unsorted {
        QuadrantData enemy;
        AgentMotion motion;
    };

    int LayOutColumns();
    void OrderByCell(int cellCount);

    std::vector<Column> _columns;  // The first one is at x = -Margin.
    std::vector<int> _starts;      // Where each cell begins in _enemies, and where the last one ends.
    std::vector<QuadrantData> _enemies;
    std::vector<AgentMotion> _motions;

    std::vector<Cell> _cells;  // Each enemy's cell, indexed by the `number` passed to Put.
    std::vector<Unsorted> _unsorted;
    std::vector<int> _order;  // For each of _enemies, its index in _unsorted.
};

inline std::span<const QuadrantData> EnemyGrid::Cells(int x, int firstZ, int lastZ) const {
    if (size_t(x + Margin) >= _columns.size()) return {};
    const Column& column = _columns[size_t(x + Margin)];
    const int first = std::max(firstZ, column.firstZ), last = std::min(lastZ, column.endZ - 1);
    if (first > last) return {};
    const int toCell = column.firstCell - column.firstZ;
    return {_enemies.data() + _starts[size_t(first + toCell)], _enemies.data() + _starts[size_t(last + toCell + 1)]};
}
