#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Reveals the enemies that come out of the fog.
class EnemyShowSystem : public FixedUpdateSystemBase {
public:
    explicit EnemyShowSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
