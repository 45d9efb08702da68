#pragma once

#include "engine/ecs/entity.h"
#include "engine/job/parallel_multi_map.h"
#include "sim/ecs/base/fixed_update_system_base.h"

struct EnemyAttackElement {
    Entity Enemy;
    int Damage = 0;
};

// Lets the enemies attack what they have found.
class EnemyAttackSystem : public FixedUpdateSystemBase {
public:
    explicit EnemyAttackSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}

    // What they did in the last pass, by the tile id of the building and by the id of the soldier.
    ParallelMultiMap<int, EnemyAttackElement> EnemyBuildingAttackMap, EnemySoldierAttackMap;
};
