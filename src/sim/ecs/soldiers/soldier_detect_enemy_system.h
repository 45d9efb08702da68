#pragma once

#include "engine/ecs/query.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/base/soldier_components.h"

class EnemyGrid;

// Aims each soldier at one of the three closest enemies, to spread a group's shots.
class SoldierDetectEnemySystem : public FixedUpdateSystemBase {
public:
    explicit SoldierDetectEnemySystem(Scope& match);

    void OnFixedUpdate(Fix now, Fix deltaTime) override;

private:
    const EnemyGrid& _enemies;
    Query<const FixedPosition, SoldierComponentData> _soldiers;
};
