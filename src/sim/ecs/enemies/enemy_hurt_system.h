#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Lets hits, fire and poison hurt the enemies, and pays for the dead.
class EnemyHurtSystem : public FixedUpdateSystemBase {
public:
    explicit EnemyHurtSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
