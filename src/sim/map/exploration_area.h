#pragma once

#include <optional>

#include "sim/map/map_model.h"

struct ExplorationArea {
    std::vector<TileIndex> points;  // In the order in which they are uncovered.
    int landCount = 0;              // The number of tiles that the player pays for.
};

// Where explorers enter the fog on their way to `tile`.
std::optional<TileIndex> FindFogEntryPoint(const MapGrid& grid, TileIndex tile);

// Finds up to 100 tiles of hidden land around `start`, then adds nearby woods, rocks, waters and small gaps.
ExplorationArea FindExplorationArea(const MapModel& land, const MapGrid& grid, TileIndex start, TileIndex headquarter);
