#pragma once

#include <optional>
#include <vector>

#include "sim/math/vectord.h"

class Match;
struct BuildingConfig;

// Finds places for buildings and soldiers, as a player would.
namespace ScriptPlaces {

// The place within `reach` of `wanted` where the building is most productive.
std::optional<TileIndex> ForBuilding(const Match& match, const BuildingConfig& config, TileIndex wanted, int reach);

// The tiles from `from` to `to` on which this wall can be built.
std::vector<TileIndex> ForWall(const Match& match, const BuildingConfig& config, TileIndex from, TileIndex to);

// The spawn groups of the enemies near the town. If no enemy is near, the spawn groups of the current or next wave.
std::vector<int> ThreatenedFronts(Match& match);

// Follows the path of a spawn group's enemies to the first tile within `distance` of the headquarters.
TileIndex OnFront(const Match& match, int front, int distance);

}  // namespace ScriptPlaces
