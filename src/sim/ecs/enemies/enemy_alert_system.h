#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Tells where enemies are about to come out of the fog.
class EnemyAlertSystem : public FixedUpdateSystemBase {
public:
    explicit EnemyAlertSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
