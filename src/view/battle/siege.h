#pragma once

#include "engine/base/owner.h"
#include "sim/math/fix.h"

class MatchView;
class Scope;
struct OnBuildingHurtArg;

// Listens to the hits on buildings, and tells whether there is a fight.
class Siege : public Owner {
public:
    explicit Siege(Scope& scene);

    // Whether enemies are on unlocked land, or have just hit a building.
    bool IsFighting() const;

    // Whether enemies have hit a building in the last five seconds of match time.
    bool IsUnderAttack() const;

private:
    void OnHit(const OnBuildingHurtArg& hit);
    void EndHaste();

    Scope& _scene;
    MatchView& _match;
    Fix _lastHit = -1000, _lastHallHit = -1000;
    int _hallsLoss = 0;  // The health that the hall lost in this attack.
    bool _isHallInDanger = false;
};
