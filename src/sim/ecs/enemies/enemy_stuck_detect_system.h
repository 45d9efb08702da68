#pragma once

#include "engine/ecs/query.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/base/fixed_update_system_base.h"

class FlowFields;
struct MapGrid;

// Kills stuck enemies, because they would keep the match from ending.
class EnemyStuckDetectSystem : public FixedUpdateSystemBase {
public:
    static constexpr int StuckLimit = 30;  // An enemy that is stuck for this many ticks in a row dies.

    explicit EnemyStuckDetectSystem(Scope& match);

    void OnFixedUpdate(Fix now, Fix deltaTime) override;

private:
    const MapGrid& _land;
    const FlowFields& _flow;
    Query<const FixedPosition, EnemyStuckCountComponent, EnemyAttackComponent> _enemies;
};
