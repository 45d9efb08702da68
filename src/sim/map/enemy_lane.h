#pragma once

#include "sim/map/map_grid.h"

// Leads a spawn group to its headquarters in a lane of its own, seven tiles wide where there is room. Tells for each
// tile where to go from there, as a number for CollisionDetectHelper::GetDirByDirIndex, or -1; tiles beside the lane
// lead into it. `toHeadquarters` has the distances that enemies have to walk.
TileMap<int8_t> MakeEnemyLane(const MapGrid& grid, const TileMap<int>& toHeadquarters, TileIndex spawn);
