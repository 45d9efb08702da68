#pragma once

#include "engine/base/owner.h"
#include "sim/math/fix.h"

class Scope;
class StateHash;

// Base of the systems that let units walk and fight. Each is made with the match's scope and found there.
// LockstepSystems calls them in its two fixed orders, in every tick that advances.
class FixedUpdateSystemBase : public Owner {
public:
    virtual ~FixedUpdateSystemBase() = default;

    // The tick's passes over the entities. They have ended when it returns.
    virtual void OnFixedUpdate(Fix now, Fix deltaTime) = 0;

    // In the next tick, after the controllers: what the passes found takes effect, on the main thread.
    virtual void AfterAllUpdate() {}

    // What it keeps beside the components and decides how the match goes on.
    virtual void AddToHash(StateHash& /*hash*/) const {}
};
