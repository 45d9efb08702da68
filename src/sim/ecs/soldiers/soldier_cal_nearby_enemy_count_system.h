#pragma once

#include "engine/ecs/query.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/base/soldier_components.h"

class EnemyGrid;

// Counts the enemies around each soldier, for the buffs that grow with them.
class SoldierCalNearbyEnemyCountSystem : public FixedUpdateSystemBase {
public:
    explicit SoldierCalNearbyEnemyCountSystem(Scope& match);

    void OnFixedUpdate(Fix now, Fix deltaTime) override;

private:
    const EnemyGrid& _enemies;
    const Fix _nearbyDistance;
    Query<const FixedPosition, SoldierCardComponentData> _soldiers;
};
