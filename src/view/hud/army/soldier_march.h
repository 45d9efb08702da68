#pragma once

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

    // As close together around the tile as they fit. Where nobody can stand the places stay as they are.
    void ShowPlaces(Soldiers soldiers, TileIndex tile);
    bool HasPlaces() const { return !_places.empty(); }

    // To their places, if there is one for each; then it forgets them, as it does without an order.
    void Order(Soldiers soldiers);
    void Forget();

private:
    MatchView& _match;
    SoldierTargetEffectSystem& _marks;
    std::vector<TileIndex> _places;  // The widest soldier's first.
};
