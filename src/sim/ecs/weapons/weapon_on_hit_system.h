#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Counts the hits of weapons, and lets some explode at their first.
class WeaponOnHitSystem : public FixedUpdateSystemBase {
public:
    explicit WeaponOnHitSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
