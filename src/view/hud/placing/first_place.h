#pragma once

#include <optional>

#include "sim/math/vectord.h"

class MatchView;
struct BuildingConfig;

// Proposes a place for a new building of the local player; nullopt if there is none. Of the places within eight tiles,
// safe ones come first, then those where it brings most. No building may produce less because of it. If the best place
// is in danger, it looks within fourteen tiles. A building that uses the land may also go that far, or near the hall,
// if it brings twice as much there. If a wave will come out of the fog near `middle`, a building for the town goes to
// the hall.
std::optional<TileIndex> FindFirstPlace(const MatchView& match, const BuildingConfig& config, TileIndex middle);

// Whether a building that uses the land would find next to nothing at `next`, or less than half as much as at `last`.
bool IsPoorNextPlace(const MatchView& match, const BuildingConfig& config, TileIndex last, TileIndex next);

// For a building that uses a natural resource: the tile of that resource in the fog that is nearest to the hall.
std::optional<TileIndex> FindHiddenGround(const MatchView& match, const BuildingConfig& config);
