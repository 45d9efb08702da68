#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Tells whether enemies are too close to a building for repairs.
class BuildingCheckHasNearbyEnemySystem : public FixedUpdateSystemBase {
public:
    explicit BuildingCheckHasNearbyEnemySystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
