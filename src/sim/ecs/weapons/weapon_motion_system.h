#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Launches weapons, moves them and files their hits.
class WeaponMotionSystem : public FixedUpdateSystemBase {
public:
    explicit WeaponMotionSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
