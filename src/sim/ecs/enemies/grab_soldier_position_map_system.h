#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Files the living soldiers where enemies look for them.
class GrabSoldierPositionMapSystem : public FixedUpdateSystemBase {
public:
    explicit GrabSoldierPositionMapSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
