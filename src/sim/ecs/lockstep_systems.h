#pragma once

#include <vector>

#include "sim/ecs/base/fixed_update_system_base.h"

class World;

// The systems that make all units walk and fight, in fixed orders. A pass sees the results of earlier passes of the
// same tick. Controllers and follow-ups see them in the next tick.
class LockstepSystems {
public:
    explicit LockstepSystems(Scope& match);

    // Runs the follow-ups, which apply the results of the last tick's passes.
    void AfterAllUpdate();

    // Runs the passes of one tick, then removes the entities that they have destroyed.
    void OnFixedUpdate(Fix now, Fix step);

    void AddToHash(StateHash& hash) const;

private:
    World& _world;
    std::vector<FixedUpdateSystemBase*> _passes, _followUps;
};
