#pragma once

#include <optional>

#include "sim/map/map_model.h"

struct ExplorationArea {
    std::vector<TileIndex> points;  // In the order in which they are uncovered.
    int landCount = 0;              // The player pays for these tiles.
};

// Where explorers can enter the fog on their way to `tile`: the nearest hidden land that borders on unlocked land.
std::optional<TileIndex> FindFogEntryPoint(const MapGrid& grid, TileIndex tile);

// Finds up to 100 tiles of hidden land around `start`. Adds the woods and waters beside this land, others on the same
// side of the headquarters, and small pockets of land between all these tiles.
ExplorationArea FindExplorationArea(const MapModel& land, const MapGrid& grid, TileIndex start, TileIndex headquarter);
