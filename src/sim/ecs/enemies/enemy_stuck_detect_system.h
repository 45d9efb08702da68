#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Ends the enemies that cannot go on.
class EnemyStuckDetectSystem : public FixedUpdateSystemBase {
public:
    explicit EnemyStuckDetectSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
