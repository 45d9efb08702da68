#pragma once

#include <vector>

#include "sim/ecs/base/fixed_update_system_base.h"

class World;

// The systems that let all units walk and fight, each in its place. A pass sees what those before it did in this tick;
// controllers and follow-ups see it in the next.
class LockstepSystems {
public:
    // Makes them all, in the match's scope.
    explicit LockstepSystems(Scope& match);

    // What the last tick's passes found out takes effect.
    void AfterAllUpdate();

    // The passes of one tick. The entities that they end are gone afterwards.
    void OnFixedUpdate(Fix now, Fix step);

    void AddToHash(StateHash& hash) const;

private:
    World& _world;
    std::vector<FixedUpdateSystemBase*> _passes, _followUps;
};
