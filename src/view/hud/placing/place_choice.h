#pragma once

#include <optional>

#include "sim/math/vectord.h"

class GuideSystem;
class MatchView;
struct BuildingConfig;

// Where a new building is meant to stand: at the place to which a lesson leads, or else wherever the rules allow it.
class PlaceChoice {
public:
    PlaceChoice(const MatchView& match, const GuideSystem& guide, const BuildingConfig& building)
        : _match(match), _guide(guide), _building(building) {}

    bool IsGiven() const;                    // A lesson leads to it, and forbids all others.
    bool IsForbidden(TileIndex tile) const;  // By that lesson.
    bool IsMeant(TileIndex tile) const;

    // A player who is off by a tile or two means the place that a lesson marks, or the nearest free one.
    TileIndex Near(TileIndex tile) const;

    // For a building that the player has not brought to any place yet. Nullopt if it can stand nowhere.
    std::optional<TileIndex> First(TileIndex start) const;

private:
    const MatchView& _match;
    const GuideSystem& _guide;
    const BuildingConfig& _building;
};
