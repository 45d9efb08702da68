#pragma once

#include "sim/data/rows/land_rows.h"
#include "sim/map/tile_map.h"

// Hills and hollows for a whole map, the deepest place 0 and the highest 1. In fixed-point numbers, so that each device
// and each build makes the same land.
TileMap<Fix> GenerateNoiseMap(int width, int seed, const NoiseConfig& config, Vector2d offset = {});
