#pragma once

#include <memory>
#include <span>

#include "engine/draw/texture.h"
#include "sim/map/map_grid.h"

// Returns the ground's colour for each tile, without hard edges between fields.
std::vector<Color> CalculateTileColors(const MapGrid& grid, std::span<const Color> byProductivity);
