#pragma once

#include <optional>
#include <vector>

#include "sim/math/vectord.h"

class Match;
struct BuildingConfig;

// Where a player would put things.
namespace ScriptPlaces {

// The place within `reach` at which the building brings most; of equal ones the nearest.
std::optional<TileIndex> ForBuilding(const Match& match, const BuildingConfig& config, TileIndex wanted, int reach);

// The tiles of a line on which a piece of that wall can stand.
std::vector<TileIndex> ForWall(const Match& match, const BuildingConfig& config, TileIndex from, TileIndex to);

// The spawn groups whose enemies are near the town; without any, those of the wave that comes next. In ascending order.
std::vector<int> ThreatenedFronts(Match& match);

// Where the enemies of a spawn group come within `distance` of the headquarters.
TileIndex OnFront(const Match& match, int front, int distance);

}  // namespace ScriptPlaces
