#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Counts the enemies near each soldier.
class SoldierCalNearbyEnemyCountSystem : public FixedUpdateSystemBase {
public:
    explicit SoldierCalNearbyEnemyCountSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
