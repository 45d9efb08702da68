#pragma once

#include "sim/core/state_hash.h"

// The systems that let all units walk and fight, each in its place. Not built yet: there are no units.
class LockstepSystems {
public:
    // One tick, in parallel jobs.
    void OnFixedUpdate(Fix /*step*/) {}

    // What the last tick's jobs found out takes effect.
    void AfterAllUpdate() {}

    void AddToHash(StateHash& /*hash*/) const {}
};
