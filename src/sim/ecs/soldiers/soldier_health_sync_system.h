#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Reports the health of soldiers when it has changed.
class SoldierHealthSyncSystem : public FixedUpdateSystemBase {
public:
    explicit SoldierHealthSyncSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
