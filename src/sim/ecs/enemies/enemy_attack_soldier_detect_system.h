#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Finds for each enemy the closest soldier within its reach.
class EnemyAttackSoldierDetectSystem : public FixedUpdateSystemBase {
public:
    explicit EnemyAttackSoldierDetectSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
