#pragma once

#include <optional>

#include "sim/math/vectord.h"

class MatchView;
struct BuildingConfig;

// Where the local player may want a new building: of the places within eight tiles, the one where it brings most, and
// not outside the walls for experience alone. What lives off the land may also go further, or near the hall, where it
// brings twice as much. From there it goes on while the next tiles bring more. Not where it or a neighbour would make
// less. Near enemies or in their way only where no other place within fourteen tiles is of use. Where the player looks
// at the place where a wave will come out of the fog, a home begins at the hall. Nullopt if there is no such place.
std::optional<TileIndex> FindFirstPlace(const MatchView& match, const BuildingConfig& config, TileIndex middle);

// Another building would live off the land there, and find next to nothing, or less than half as much as the last one.
bool IsPoorNextPlace(const MatchView& match, const BuildingConfig& config, TileIndex last, TileIndex next);

// For a building that lives off a natural resource: the tile of it that is nearest to the hall among those in the fog.
std::optional<TileIndex> FindHiddenGround(const MatchView& match, const BuildingConfig& config);
