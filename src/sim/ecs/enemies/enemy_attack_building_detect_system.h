#pragma once

#include <vector>

#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/math/vectord.h"

struct BuildingInfoElement {
    int ID = 0;  // Its tile id.
    Vector2d Pos;
    Fix Radius;
};

// Finds for each enemy the closest building within its reach.
class EnemyAttackBuildingDetectSystem : public FixedUpdateSystemBase {
public:
    explicit EnemyAttackBuildingDetectSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}

    // Fills `found` with those that can be attacked in the cell of 10 by 10 of the point and in the eight around it.
    void GetBuildingsAround(Vector2d /*point*/, std::vector<BuildingInfoElement>& found) const { found.clear(); }
};
