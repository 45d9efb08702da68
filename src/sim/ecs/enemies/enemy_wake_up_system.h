#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Sets idle enemies going.
class EnemyWakeUpSystem : public FixedUpdateSystemBase {
public:
    explicit EnemyWakeUpSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
