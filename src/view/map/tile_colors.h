#pragma once

#include <memory>
#include <span>

#include "engine/draw/texture.h"
#include "sim/map/map_grid.h"

// The ground's colour for each tile, by productivity. It is blurred, so that fields have no hard edges.
std::vector<Color> CalculateTileColors(const MapGrid& grid, std::span<const Color> byProductivity);
