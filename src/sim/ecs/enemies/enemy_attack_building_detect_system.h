#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Finds for each enemy the closest building within its reach.
class EnemyAttackBuildingDetectSystem : public FixedUpdateSystemBase {
public:
    explicit EnemyAttackBuildingDetectSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
