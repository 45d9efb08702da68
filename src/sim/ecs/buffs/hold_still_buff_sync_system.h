#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Gives soldiers what they earn by standing still.
class HoldStillBuffSyncSystem : public FixedUpdateSystemBase {
public:
    explicit HoldStillBuffSyncSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
