/*
 * Treats an enemy as stuck while it stands on a tree, on water or on a tile that the flow field
 * reports as cut off.
 */
#include "sim/ecs/enemies/enemy_stuck_detect_system.h"

#include "engine/base/scope.h"
#include "sim/map/flow_fields.h"
#include "sim/map/map_grid.h"

EnemyStuckDetectSystem::EnemyStuckDetectSystem(Scope& match)
    : _land(match.Need<MapGrid>()), _flow(match.Need<FlowFields>()), _enemies(match.Need<World>()) {}

void EnemyStuckDetectSystem::OnFixedUpdate(Fix, Fix) {
    // Runs in parallel, so the lambda writes only to the enemy's own components.
    _enemies.ForEachParallel(
        [this](const FixedPosition& place, EnemyStuckCountComponent& stuck, EnemyAttackComponent& enemy) {
            const TileIndex tile = TileAt(OnGround(place.Position));
            const TileType ground = _land.GetTerrainByIndex(tile);
            const bool isStuck = ground == TileType::TREE || ground == TileType::WATER || _flow.IsCutOff(tile);
            // One tick on open ground restarts the count from 0.
            stuck.Count = isStuck ? stuck.Count + 1 : 0;
            if (stuck.Count < StuckLimit) return;
            enemy.Health = -1;
            enemy.Stuck = true;
        });
}
