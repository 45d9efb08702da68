#pragma once

#include <optional>

#include "sim/map/map_model.h"

// The tiles that an exploration uncovers.
struct ExplorationArea {
    std::vector<TileIndex> points;  // In the order in which they are uncovered.
    int landCount = 0;              // The number of open tiles that the player pays for.
};

// Where explorers can enter the fog on their way to `tile`: the nearest hidden land that borders on unlocked land.
std::optional<TileIndex> FindFogEntryPoint(const MapGrid& grid, TileIndex tile);

// The hidden land around `start`, at most a hundred tiles. Includes the woods and waters beside it, others behind these
// on the same side of the headquarters, and small pockets of land between them.
ExplorationArea FindExplorationArea(const MapModel& land, const MapGrid& grid, TileIndex start, TileIndex headquarter);
