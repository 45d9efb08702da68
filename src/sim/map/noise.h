#pragma once

#include "sim/data/rows/land_rows.h"
#include "sim/map/tile_map.h"

// Gradient noise for a whole map, in [0, 1]. Every device makes the same noise.
TileMap<Fix> GenerateNoiseMap(int width, int seed, const NoiseConfig& config, Vector2d offset = {});
