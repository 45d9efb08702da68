#pragma once

#include <vector>

#include "sim/ecs/base/fixed_update_system_base.h"

class World;

// Runs the systems that make units walk and fight. Controllers see the results in the next tick.
class LockstepSystems {
public:
    explicit LockstepSystems(Scope& match);

    void AfterAllUpdate();

    // Also removes the entities that the systems have destroyed.
    void OnFixedUpdate(Fix now, Fix step);

    void AddToHash(StateHash& hash) const;

private:
    World& _world;
    std::vector<FixedUpdateSystemBase*> _passes, _followUps;
};
