#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/base/soldier_components.h"

// Searches the paths of soldiers and walks them.
class PeopleWalkSystem : public FixedUpdateSystemBase {
public:
    explicit PeopleWalkSystem(Scope&) {}

    // Its next step asks for a path.
    static void SetTargetHelper(WalkComponentData& walker, Vector2d target) {
        walker.LastTarget = walker.Target;
        walker.Target = target;
        walker.Dirty = true;
    }

    void OnFixedUpdate(Fix, Fix) override {}
};
