#include "sim/ecs/base/enemy_grid.h"

#include <climits>
#include <functional>
#include <numeric>

#include "engine/job/job_workers.h"

EnemyGrid::EnemyGrid(int mapWidth) : _columns(size_t(mapWidth + 2 * Margin)) {}

bool EnemyGrid::MayHaveEnemies(Vector2d middle, int reach) const {
    if (_enemies.empty()) return false;
    const int x = Mathd::FloorToInt(middle.x), z = Mathd::FloorToInt(middle.y);
    for (int column = x - reach; column <= x + reach; ++column) {
        if (!Cells(column, z - reach, z + reach).empty()) return true;
    }
    return false;
}

void EnemyGrid::Begin(int count) {
    _cells.resize(size_t(count));
    std::ranges::fill(_cells, Cell());
    _unsorted.resize(size_t(count));
}

void EnemyGrid::Put(int number, const QuadrantData& enemy, const AgentMotion& motion) {
    const int x = Mathd::FloorToInt(enemy.Position.x), z = Mathd::FloorToInt(enemy.Position.y);
    if (size_t(x + Margin) >= _columns.size() || size_t(z + Margin) >= _columns.size()) return;
    _cells[size_t(number)] = {x + Margin, z};
    _unsorted[size_t(number)] = {enemy, motion};
}

// Sorts the enemies' numbers on one thread. The workers then copy the records in this order.
void EnemyGrid::Sort(JobWorkers& workers) {
    OrderByCell(LayOutColumns());
    _enemies.resize(_order.size());
    _motions.resize(_order.size());
    const auto move = [this](int first, int last) {
        for (size_t place = size_t(first); place < size_t(last); ++place) {
            const Unsorted& record = _unsorted[size_t(_order[place])];
            _enemies[place] = record.enemy;
            _motions[place] = record.motion;
        }
    };
    workers.Run(int(_order.size()), std::cref(move));
}

// Finds the range of cells that each column needs, and returns the number of all cells.
int EnemyGrid::LayOutColumns() {
    std::ranges::fill(_columns, Column{.firstZ = INT_MAX, .endZ = -Margin});
    for (const Cell cell : _cells) {
        if (cell.column < 0) continue;
        Column& column = _columns[size_t(cell.column)];
        column.firstZ = std::min(column.firstZ, cell.z);
        column.endZ = std::max(column.endZ, cell.z + 1);
    }
    int cellCount = 0;
    for (Column& column : _columns) {
        column.firstCell = cellCount;
        if (column.firstZ < column.endZ) cellCount += column.endZ - column.firstZ;
    }
    return cellCount;
}

// A counting sort: partial_sum gives the end of each cell. Each placed enemy lowers it by 1, down to the start.
void EnemyGrid::OrderByCell(int cellCount) {
    const auto startOf = [this](Cell cell) -> int& {
        const Column& column = _columns[size_t(cell.column)];
        return _starts[size_t(column.firstCell + cell.z - column.firstZ)];
    };
    if (cellCount > 0) _starts.reserve(_columns.size() * _columns.size() + 1);  // Enough for all cells.
    _starts.assign(size_t(cellCount + 1), 0);
    for (const Cell cell : _cells) {
        if (cell.column >= 0) ++startOf(cell);
    }
    std::partial_sum(_starts.begin(), _starts.end(), _starts.begin());
    _order.resize(size_t(_starts.back()));
    for (int number = int(_cells.size()) - 1; number >= 0; --number) {
        if (const Cell cell = _cells[size_t(number)]; cell.column >= 0) _order[size_t(--startOf(cell))] = number;
    }
}
