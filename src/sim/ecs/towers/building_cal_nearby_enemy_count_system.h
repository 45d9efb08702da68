#pragma once

#include "engine/ecs/query.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/towers/building_components.h"

class EnemyGrid;

// Counts the enemies around each tower. Some buffs depend on this number.
class BuildingCalNearbyEnemyCountSystem : public FixedUpdateSystemBase {
public:
    explicit BuildingCalNearbyEnemyCountSystem(Scope& match);

    void OnFixedUpdate(Fix now, Fix deltaTime) override;

private:
    const EnemyGrid& _enemies;
    const Fix _nearbyDistance;
    Query<BuildingComponent> _towers;
};
