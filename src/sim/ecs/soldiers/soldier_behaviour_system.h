#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Makes the soldiers, takes their orders and decides whether they attack.
class SoldierBehaviourSystem : public FixedUpdateSystemBase {
public:
    explicit SoldierBehaviourSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
