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

    bool IsFixedByLesson() const;            // The player can't choose another place.
    bool IsForbidden(TileIndex tile) const;  // The lesson forbids this place.
    bool IsSuitable(TileIndex tile) const;   // The player can build here, or the lesson wants him to.

    // Returns a suitable place close to `tile`, or `tile` itself if there is none.
    TileIndex Near(TileIndex tile) const;

    // Where to show a new building before the player moves it. Null if no place was found.
    std::optional<TileIndex> First(TileIndex start) const;

private:
    const MatchView& _match;
    const GuideSystem& _guide;
    const BuildingConfig& _building;
};
