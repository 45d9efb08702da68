#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Marks dead soldiers for removal.
class SoldierDeadSystem : public FixedUpdateSystemBase {
public:
    explicit SoldierDeadSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
