#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Flies the enemies that a hit has thrown.
class EnemyHitFlySystem : public FixedUpdateSystemBase {
public:
    explicit EnemyHitFlySystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
