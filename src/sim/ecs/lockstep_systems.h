#pragma once

#include <vector>

#include "sim/ecs/base/fixed_update_system_base.h"

class World;

// The systems that make all units walk and fight, in fixed orders. In OnFixedUpdate, a system sees the results of the
// systems before it. Controllers and AfterAllUpdate see the results in the next tick.
class LockstepSystems {
public:
    explicit LockstepSystems(Scope& match);

    // Calls AfterAllUpdate of the systems, which applies the results of the last tick's OnFixedUpdate.
    void AfterAllUpdate();

    // Calls OnFixedUpdate of the systems, then removes the entities that they have destroyed.
    void OnFixedUpdate(Fix now, Fix step);

    void AddToHash(StateHash& hash) const;

private:
    World& _world;
    std::vector<FixedUpdateSystemBase*> _passes, _followUps;
};
