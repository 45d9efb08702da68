#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"

// Searches the paths of soldiers and walks them.
class PeopleWalkSystem : public FixedUpdateSystemBase {
public:
    explicit PeopleWalkSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
