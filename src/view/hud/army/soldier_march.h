#pragma once

#include <optional>
#include <vector>

#include "sim/units/soldiers/army_records.h"

class MatchView;
class Scope;
class SoldierTargetEffectSystem;

// Sends soldiers to a place on the map.
class SoldierMarch {
public:
    using Soldiers = std::vector<const SoldierDao*>;

    explicit SoldierMarch(Scope& scene);

    // Soldiers go to a place this many pixels above the finger, which hides the ground. 0 for a mouse.
    static float HeightOverPointer(Scope& scene);
    static std::optional<TileIndex> TileUnderDrag(Scope& scene, Vector2 pointer);  // Null off the map.

    // Shows a place for each soldier near the tile, and each group's reach from there.
    void ShowPlaces(Soldiers soldiers, TileIndex tile);
    bool HasPlaceForAll(const Soldiers& soldiers) const {
        return !_places.empty() && soldiers.size() <= _places.size();
    }

    // Sends the soldiers to their places if each has one. Forgets the places in any case.
    void Order(Soldiers soldiers);
    void Forget();

private:
    void ShowReach(const Soldiers& soldiers) const;

    MatchView& _match;
    SoldierTargetEffectSystem& _marks;
    std::vector<TileIndex> _places;  // Places for the soldiers, the widest soldier first.
};
