/*
 * Picks the spot for each next enemy, from a list of map cells, from a band of rows or from the
 * rectangle between two tiles. Next looks for a cell that passes CheckCanSpawn, then steps on, so
 * that the following enemy starts its search further along. The searches are bounded: if they find
 * no free cell, the enemy is put on a blocked one.
 */
#include "sim/units/enemies/enemy_index_generator.h"

#include <algorithm>
#include <cstdlib>

#include "engine/base/log.h"
#include "sim/core/game_timer.h"
#include "sim/ecs/base/unit_components.h"
#include "sim/map/map_grid.h"
#include "sim/math/random_helper.h"

namespace {

constexpr int MostSpawnCellTries = 100;
constexpr int SpawnBandWidth = 19;

}  // namespace

bool BaseEnemyIndexGenerator::CheckCanSpawn(TileIndex cell) const { return !_land.IsObstacleForEnemy(cell); }

// _cells must not be empty, since even the first test reads from it.
Vector3d GameEnemyIndexGeneratorFromMap::Next() {
    for (int tries = 0; tries < MostSpawnCellTries && !CheckCanSpawn(_cells[_place]); ++tries) Step();
    const TileIndex cell = _cells[_place];
    Step();
    return Standing(cell);
}

Vector3d GameEnemyIndexGenerator::Next() {
    while (!CheckCanSpawn(_current) && Step()) continue;
    const TileIndex cell = _current;
    Step();
    return Standing(cell);
}

// Goes through a band of 19 columns row by row: with _start.x 10, column 28 is followed by column
// 10 of the next row. At the end it returns false and stays, so further enemies share the last
// cell.
bool GameEnemyIndexGenerator::Step() {
    const bool rowEnds = _current.x + 1 >= std::min(_start.x + SpawnBandWidth, _land.Width());
    if (rowEnds && _current.y + 1 >= _land.Width()) return false;
    _current = rowEnds ? TileIndex{_start.x, _current.y + 1} : TileIndex{_current.x + 1, _current.y};
    return true;
}

GuideEnemyIndexGenerator::GuideEnemyIndexGenerator(const MapGrid& land, const GameTimer& timer, TileIndex start,
                                                   TileIndex end)
    : BaseEnemyIndexGenerator(land),
      _timer(timer),
      _start(start),
      _end(end),
      _width(std::abs(end.x - start.x) + 1),
      _depth(std::abs(end.y - start.y) + 1) {
    if (start == end) LogWarning("GuideEnemyIndexGenerator ： startIndex == endIndex, please check!");
}

Vector3d GuideEnemyIndexGenerator::Next() {
    // One step less than there are cells is enough to test each once: 5 steps for 3 by 2.
    for (int left = _width * _depth - 1; left > 0 && !CheckCanSpawn(Current()); --left) Step();
    const TileIndex cell = Current();
    Step();
    const int seed = Mathd::FloorToInt(_timer.CurrentTime() * 100);
    // Depends only on time and cell, so a repeated run gets the same spots. The + 1 below gives x
    // and y different seeds on a cell such as (4, 4).
    const auto jitter = [seed](int offset) { return RandomHelper::RandomFix(0, Fix(0.2), seed + offset); };
    return Standing({cell.x + jitter(cell.x), cell.y + jitter(cell.y + 1)});
}

// Counts from _start towards _end, whichever way that lies: from (5, 5) to (3, 6) the width is 3,
// and _place 4 is column 1 of row 1, so (4, 6).
TileIndex GuideEnemyIndexGenerator::Current() const {
    const int column = _place % _width, row = _place / _width;
    return _start + TileIndex{_end.x < _start.x ? -column : column, _end.y < _start.y ? -row : row};
}
