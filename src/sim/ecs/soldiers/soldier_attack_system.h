#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Lets the soldiers shoot and strike.
class SoldierAttackSystem : public FixedUpdateSystemBase {
public:
    explicit SoldierAttackSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
