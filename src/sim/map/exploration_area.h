#pragma once

#include <optional>

#include "sim/map/map_model.h"

// What an exploration opens.
struct ExplorationArea {
    std::vector<TileIndex> points;  // In the order in which they come out of the fog.
    int landCount = 0;              // Open ground among them that is to be paid for.
};

// Where explorers can set out for a hidden tile: the nearest hidden ground that borders on what is unlocked.
std::optional<TileIndex> FindFogEntryPoint(const MapGrid& grid, TileIndex tile);

// The hidden ground around a tile, up to a hundred tiles of it, with the woods and waters beside it that lie on its
// side of the headquarters.
ExplorationArea FindExplorationArea(const MapModel& land, const MapGrid& grid, TileIndex start, TileIndex headquarter);
