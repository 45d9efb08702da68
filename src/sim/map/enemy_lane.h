#pragma once

#include "sim/map/map_grid.h"

// Makes a flow field that leads a spawn group to its headquarters, in a lane up to seven tiles wide. Each tile has an
// index into CollisionDetectHelper::EightDirections, or -1. `toHeadquarters` has the walking distances.
TileMap<int8_t> MakeEnemyLane(const MapGrid& grid, const TileMap<int>& toHeadquarters, TileIndex spawn);
