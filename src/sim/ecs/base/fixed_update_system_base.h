#pragma once

#include "engine/base/owner.h"
#include "sim/math/fix.h"

class Scope;
class StateHash;

// Base of the systems that make units walk and fight.
class FixedUpdateSystemBase : public Owner {
public:
    virtual ~FixedUpdateSystemBase() = default;

    // The pass: updates the entities. Parallel work has ended when it returns.
    virtual void OnFixedUpdate(Fix now, Fix deltaTime) = 0;

    // The follow-up: applies what the pass has found, in the next tick and on the main thread.
    virtual void AfterAllUpdate() {}

    // Adds the system's own state. LockstepSystems adds the components.
    virtual void AddToHash(StateHash& /*hash*/) const {}
};
