#pragma once

#include <memory>
#include <span>

#include "engine/draw/texture.h"
#include "sim/map/map_grid.h"

// What the ground looks like where things grow well or badly, one colour a tile. Each takes on those around it, so that
// no field ends in a line.
std::vector<Color> CalculateTileColors(const MapGrid& grid, std::span<const Color> byProductivity);
