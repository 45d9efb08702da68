#pragma once

#include <optional>

#include "sim/math/vectord.h"

class GuideSystem;
class MatchView;
struct BuildingConfig;

// Where a new building may go: to the place that a lesson requires, or else wherever the rules allow it.
class PlaceChoice {
public:
    PlaceChoice(const MatchView& match, const GuideSystem& guide, const BuildingConfig& building)
        : _match(match), _guide(guide), _building(building) {}

    bool IsGiven() const;                    // A lesson requires a certain place.
    bool IsForbidden(TileIndex tile) const;  // The lesson forbids this place.
    bool IsMeant(TileIndex tile) const;

    // Corrects a tap that is off by a tile or two. Returns the place that a lesson marks, or the nearest free place.
    TileIndex Near(TileIndex tile) const;

    // The first place for a new building; nullopt if it can be built nowhere.
    std::optional<TileIndex> First(TileIndex start) const;

private:
    const MatchView& _match;
    const GuideSystem& _guide;
    const BuildingConfig& _building;
};
