#pragma once

#include "engine/ecs/query.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/base/soldier_components.h"

class EnemyGrid;

// Gives each soldier one of the three closest enemies in its sight to aim at, so that a group spreads its shots. The
// draw changes once a second.
class SoldierDetectEnemySystem : public FixedUpdateSystemBase {
public:
    explicit SoldierDetectEnemySystem(Scope& match);

    void OnFixedUpdate(Fix now, Fix deltaTime) override;

private:
    const EnemyGrid& _enemies;
    Query<const FixedPosition, SoldierComponentData> _soldiers;
};
