#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Fills the EnemyGrid and counts the enemies.
class EnemySpaceDivisionSystem : public FixedUpdateSystemBase {
public:
    explicit EnemySpaceDivisionSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
