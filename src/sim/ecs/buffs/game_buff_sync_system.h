#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Brings the match's buffs to the soldiers.
class GameBuffSyncSystem : public FixedUpdateSystemBase {
public:
    explicit GameBuffSyncSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
