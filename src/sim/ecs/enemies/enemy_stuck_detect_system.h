#pragma once

#include "engine/ecs/query.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/base/fixed_update_system_base.h"

struct MapGrid;

// Ends the enemies that were pushed into a wood or into water and do not get out. Nobody is rewarded for them.
class EnemyStuckDetectSystem : public FixedUpdateSystemBase {
public:
    static constexpr int StuckLimit = 30;  // Ticks in a row.

    explicit EnemyStuckDetectSystem(Scope& match);

    void OnFixedUpdate(Fix now, Fix deltaTime) override;

private:
    const MapGrid& _land;
    Query<const FixedPosition, EnemyStuckCountComponent, EnemyAttackComponent> _enemies;
};
