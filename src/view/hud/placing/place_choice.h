#pragma once

#include <optional>

#include "sim/math/vectord.h"

class GuideSystem;
class MatchView;
struct BuildingConfig;

// Where a new building may go, by the rules and by the lesson.
class PlaceChoice {
public:
    PlaceChoice(const MatchView& match, const GuideSystem& guide, const BuildingConfig& building)
        : _match(match), _guide(guide), _building(building) {}

    bool IsGiven() const;                    // A lesson does not let the player choose the place.
    bool IsForbidden(TileIndex tile) const;  // The lesson forbids this place.
    bool IsMeant(TileIndex tile) const;

    // Returns a suitable place close to `tile`, or `tile` itself if there is none.
    TileIndex Near(TileIndex tile) const;

    // Where to show a new building before the player moves it. Null if no place was found.
    std::optional<TileIndex> First(TileIndex start) const;

private:
    const MatchView& _match;
    const GuideSystem& _guide;
    const BuildingConfig& _building;
};
