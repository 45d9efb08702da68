#pragma once

#include "sim/map/map_grid.h"

// Makes the flow field of a spawn group. Each tile has an index into EightDirections, or -1.
// `toHeadquarters` has each tile's walking distance.
TileMap<int8_t> MakeEnemyLane(const MapGrid& grid, const TileMap<int>& toHeadquarters, TileIndex spawn);
