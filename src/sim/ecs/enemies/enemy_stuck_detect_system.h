#pragma once

#include "engine/ecs/query.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/base/fixed_update_system_base.h"

class FlowFields;
struct MapGrid;

// Ends the enemies that were pushed into a wood, into water or anywhere else from where no way leads on, and do not get
// out: they would hold the match open. They bring no reward.
class EnemyStuckDetectSystem : public FixedUpdateSystemBase {
public:
    static constexpr int StuckLimit = 30;  // Ticks in a row.

    explicit EnemyStuckDetectSystem(Scope& match);

    void OnFixedUpdate(Fix now, Fix deltaTime) override;

private:
    const MapGrid& _land;
    const FlowFields& _flow;
    Query<const FixedPosition, EnemyStuckCountComponent, EnemyAttackComponent> _enemies;
};
