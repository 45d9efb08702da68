#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Lets attacks hurt the soldiers, and their own hits and kills take effect.
class SoldierUnderAttackSystem : public FixedUpdateSystemBase {
public:
    explicit SoldierUnderAttackSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
