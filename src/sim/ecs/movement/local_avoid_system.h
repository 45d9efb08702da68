#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Moves the enemies along their flow field and around each other.
class LocalAvoidSystem : public FixedUpdateSystemBase {
public:
    explicit LocalAvoidSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
