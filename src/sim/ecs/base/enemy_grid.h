#pragma once

#include <algorithm>
#include <span>
#include <vector>

#include "engine/ecs/entity.h"
#include "sim/math/vectord.h"

class JobWorkers;

// An enemy as it stood when the tick's passes began.
struct QuadrantData {
    Vector2d Position;
    Entity Enemy;
    bool InsideMap = false;  // On an unlocked tile.
    bool Invincible = false;

    bool CanBeAimedAt() const { return InsideMap && !Invincible; }
};

// What its neighbours must know besides, to keep out of its way. Apart, so that searches read half as much.
struct AgentMotion {
    Vector2d Velocity;
    Fix Radius;
    Fix Weight;  // 0 while it is locked: it gives no way.
};

// The living enemies on the ground, by the cell [x, x + 1) by [z, z + 1) in which they stand. EnemySpaceDivisionSystem
// fills it first thing in a tick's passes, and it stays so until the next tick's.
class EnemyGrid {
public:
    static constexpr int Margin = 64;  // Enemies further off the map are left out.

    explicit EnemyGrid(int mapWidth);

    // Those of the cells (x, firstZ) to (x, lastZ), cell after cell and in the order of the entities. Takes any cells.
    std::span<const QuadrantData> Cells(int x, int firstZ, int lastZ) const;

    // False only where the square of cells is empty; much cheaper than looking.
    bool MayHaveEnemies(Vector2d middle, int reach) const;

    // Column after column: all spans of Cells are parts of it. The motions stand at the same places.
    std::span<const QuadrantData> All() const { return _enemies; }
    std::span<const AgentMotion> Motions() const { return _motions; }

    // To fill it anew: Begin, then Put for those of the numbers below `count` that belong in it, also from parallel
    // steps, then Sort.
    void Begin(int count);
    void Put(int number, const QuadrantData& enemy, const AgentMotion& motion);
    void Sort(JobWorkers& workers);

private:
    struct Cell {
        int column = -1;  // In _columns; -1: it was not put.
        int z = 0;
    };

    // Has cells only from its first enemy to its last, so that empty land costs nothing.
    struct Column {
        int firstZ = 0, endZ = 0;
        int firstCell = 0;  // In _starts.
    };

    struct Unsorted {
        QuadrantData enemy;
        AgentMotion motion;
    };

    int LayOutColumns();
    void OrderByCell(int cellCount);

    std::vector<Column> _columns;  // From x = -Margin on.
    std::vector<int> _starts;      // Where each cell's enemies begin, and the last one's end.
    std::vector<QuadrantData> _enemies;
    std::vector<AgentMotion> _motions;

    std::vector<Cell> _cells;  // By number.
    std::vector<Unsorted> _unsorted;
    std::vector<int> _order;  // The number for each place.
};

inline std::span<const QuadrantData> EnemyGrid::Cells(int x, int firstZ, int lastZ) const {
    if (size_t(x + Margin) >= _columns.size()) return {};
    const Column& column = _columns[size_t(x + Margin)];
    const int first = std::max(firstZ, column.firstZ), last = std::min(lastZ, column.endZ - 1);
    if (first > last) return {};
    const int toCell = column.firstCell - column.firstZ;
    return {_enemies.data() + _starts[size_t(first + toCell)], _enemies.data() + _starts[size_t(last + toCell + 1)]};
}
