#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Counts the enemies near each tower.
class BuildingCalNearbyEnemyCountSystem : public FixedUpdateSystemBase {
public:
    explicit BuildingCalNearbyEnemyCountSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
