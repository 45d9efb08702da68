#pragma once

#include "sim/data/rows/land_rows.h"
#include "sim/map/tile_map.h"

// Gradient noise for a whole map, scaled to [0, 1]. Uses fixed-point numbers, so that each device and each build makes
// the same land.
TileMap<Fix> GenerateNoiseMap(int width, int seed, const NoiseConfig& config, Vector2d offset = {});
