/*
 * Gives each enemy that is neither locked nor idle a preferred velocity from the flow field, which
 * FindVelocity then adapts to blocked tiles and near enemies.
 */
#pragma once

#include "engine/ecs/query.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/map/tile_map.h"

class EnemyGrid;
class FlowFields;

// Moves the enemies along their flow field and around each other.
class LocalAvoidSystem : public FixedUpdateSystemBase {
public:
    explicit LocalAvoidSystem(Scope& match);

    void OnFixedUpdate(Fix now, Fix deltaTime) override;

private:
    // Runs inside the parallel loop, so it must not change shared state.
    Vector2d FindVelocity(Entity entity, const Agent& agent, const TileMap<int8_t>& flow, Fix invTimeStep) const;

    const FlowFields& _flow;
    const EnemyGrid& _grid;
    Query<const Entity, const EnemyBuffComponentData, const EnemyIdleComponent, Agent, FixedPosition> _enemies;
};
