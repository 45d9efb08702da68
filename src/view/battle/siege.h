#pragma once

#include "engine/base/owner.h"
#include "sim/math/fix.h"

class MatchView;
class Scope;

// What the enemies leave the player no time for: scene.Get<Siege>().
class Siege : public Owner {
public:
    explicit Siege(Scope& scene);

    // Some are on land that he knows.
    bool IsFighting() const;

    // They have hit a building within the last seconds.
    bool IsUnderAttack() const;

private:
    const MatchView& _match;
    Fix _lastHit = -1000;
};
