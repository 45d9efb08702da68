#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Lets soldiers rush at a point and back.
class PeopleRushSystem : public FixedUpdateSystemBase {
public:
    explicit PeopleRushSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
