#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Finds for each tower the closest enemy in its range.
class BuildingSearchClosestEnemySystem : public FixedUpdateSystemBase {
public:
    explicit BuildingSearchClosestEnemySystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
