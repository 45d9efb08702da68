#pragma once

#include <optional>
#include <vector>

#include "sim/units/soldiers/army_records.h"

class MatchView;
class Scope;
class SoldierTargetEffectSystem;

// Sends soldiers to a place in the town. The player sees first where each of them would stand.
class SoldierMarch {
public:
    using Soldiers = std::vector<const SoldierDao*>;

    explicit SoldierMarch(Scope& scene);

    // Soldiers go where a mouse drags them, but so many pixels above a finger, which hides the ground under it.
    static float HeightOverPointer(Scope& scene);
    static std::optional<TileIndex> TileUnderDrag(Scope& scene, Vector2 pointer);  // Null off the map.

    // As close together around the tile as they fit; on trees, on water and amid other soldiers, around the nearest
    // ground beside it. They will not leave it to fight, so a ring shows how far each group strikes from there.
    void ShowPlaces(Soldiers soldiers, TileIndex tile);
    bool HasPlaceForAll(const Soldiers& soldiers) const {
        return !_places.empty() && soldiers.size() <= _places.size();
    }

    // To their places, if there is one for each; then it forgets them, as it does without an order.
    void Order(Soldiers soldiers);
    void Forget();

private:
    void ShowReach(const Soldiers& soldiers) const;

    MatchView& _match;
    SoldierTargetEffectSystem& _marks;
    std::vector<TileIndex> _places;  // The widest soldier's first.
};
