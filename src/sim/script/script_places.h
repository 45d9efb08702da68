#pragma once

#include <optional>
#include <vector>

#include "sim/math/vectord.h"

class Match;
struct BuildingConfig;

// Finds places for buildings and soldiers, as a player would.
namespace ScriptPlaces {

// The place within `reach` of `wanted` where the building is most productive. In a tie, the nearest one.
std::optional<TileIndex> ForBuilding(const Match& match, const BuildingConfig& config, TileIndex wanted, int reach);

// The tiles from `from` to `to` on which this wall can be built.
std::vector<TileIndex> ForWall(const Match& match, const BuildingConfig& config, TileIndex from, TileIndex to);

// The spawn groups of the enemies near the town, in ascending order. If no enemy is near, those of the oldest wave that
// has not ended, or of the next wave.
std::vector<int> ThreatenedFronts(Match& match);

// Follows the path of a spawn group's enemies, and returns the first tile within `distance` of the headquarters.
TileIndex OnFront(const Match& match, int front, int distance);

}  // namespace ScriptPlaces
