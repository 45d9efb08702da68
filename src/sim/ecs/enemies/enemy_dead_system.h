#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Removes dead enemies.
class EnemyDeadSystem : public FixedUpdateSystemBase {
public:
    explicit EnemyDeadSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
