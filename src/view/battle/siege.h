#pragma once

#include "engine/base/owner.h"
#include "sim/math/fix.h"

class MatchView;
class Scope;

// Tells whether there is a fight, in which nothing may open by itself: scene.Get<Siege>().
class Siege : public Owner {
public:
    explicit Siege(Scope& scene);

    // Whether enemies are on land that the player knows, or have just hit a building.
    bool IsFighting() const;

    // Whether enemies have hit a building within the last seconds.
    bool IsUnderAttack() const;

private:
    const MatchView& _match;
    Fix _lastHit = -1000;
};
