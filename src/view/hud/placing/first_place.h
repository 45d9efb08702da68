#pragma once

#include <optional>

#include "sim/math/vectord.h"

class MatchView;
struct BuildingConfig;

// Proposes a place for a new building of the local player, usually within eight tiles of `middle`; nullopt if there is
// no good one. Prefers places that are safe from enemies and where the building brings most. The place can be farther
// away if it is safer there, or if the building brings more there.
std::optional<TileIndex> FindFirstPlace(const MatchView& match, const BuildingConfig& config, TileIndex middle);

// Whether a building that uses the land would find next to nothing at `next`, or less than half as much as at `last`.
bool IsPoorNextPlace(const MatchView& match, const BuildingConfig& config, TileIndex last, TileIndex next);

// For a building that uses a natural resource: the tile of that resource in the fog that is nearest to the hall.
std::optional<TileIndex> FindHiddenGround(const MatchView& match, const BuildingConfig& config);
