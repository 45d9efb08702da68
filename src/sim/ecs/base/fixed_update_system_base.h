#pragma once

#include "engine/base/owner.h"
#include "sim/math/fix.h"

class Scope;
class StateHash;

// Base of the systems that make units walk and fight. In every tick that advances the match time, LockstepSystems first
// calls AfterAllUpdate of the systems in its list of follow-ups, then OnFixedUpdate of those in its list of passes.
class FixedUpdateSystemBase : public Owner {
public:
    virtual ~FixedUpdateSystemBase() = default;

    // The pass: updates the entities. Parallel work has ended when it returns.
    virtual void OnFixedUpdate(Fix now, Fix deltaTime) = 0;

    // The follow-up: applies what the pass has found. Runs on the main thread in the next tick, after the controllers.
    virtual void AfterAllUpdate() {}

    // Adds the system's own state, if it affects how the match continues. LockstepSystems adds the components.
    virtual void AddToHash(StateHash& /*hash*/) const {}
};
