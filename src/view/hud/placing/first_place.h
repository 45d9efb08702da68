#pragma once

#include <optional>

#include "sim/math/vectord.h"

class MatchView;
struct BuildingConfig;

// Proposes a good place for a new building, usually near `middle`. Null if it finds none.
std::optional<TileIndex> FindFirstPlace(const MatchView& match, const BuildingConfig& config, TileIndex middle);

// Whether the land at `next` yields next to nothing, or less than half as much as at `last`.
bool IsPoorNextPlace(const MatchView& match, const BuildingConfig& config, TileIndex last, TileIndex next);

// Finds the building's natural resource in the fog. Returns the tile that is nearest to the hall.
std::optional<TileIndex> FindHiddenGround(const MatchView& match, const BuildingConfig& config);
