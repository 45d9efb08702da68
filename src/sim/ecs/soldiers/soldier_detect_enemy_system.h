#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Finds for each soldier the enemy to aim at.
class SoldierDetectEnemySystem : public FixedUpdateSystemBase {
public:
    explicit SoldierDetectEnemySystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
