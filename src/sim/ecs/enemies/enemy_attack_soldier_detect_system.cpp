/*
 * Writes the closest soldier in range into each enemy's hit data, in parallel. The grids belong to
 * GrabSoldierPositionMapSystem, so the result is as fresh as the positions stored there.
 */
#include "sim/ecs/enemies/enemy_attack_soldier_detect_system.h"

#include "engine/base/scope.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/ecs/enemies/grab_soldier_position_map_system.h"

EnemyAttackSoldierDetectSystem::EnemyAttackSoldierDetectSystem(Scope& match)
    : _soldiers(match.Need<GrabSoldierPositionMapSystem>().Soldiers()), _enemies(match.Need<World>()) {}

void EnemyAttackSoldierDetectSystem::OnFixedUpdate(Fix, Fix) {
    _enemies.ForEachParallel(
        [this](const FixedPosition& place, const EnemyAttackComponent& enemy, EnemyAttackSoldierHitData& hit) {
            if (enemy.Ignore) return;
            const AttackTarget* soldier = _soldiers.Closest(OnGround(place.Position), enemy.Config->atk_distance);
            // Clears an old hit if no soldier is in range.
            hit = soldier ? EnemyAttackSoldierHitData{soldier->ID, soldier->Pos} : EnemyAttackSoldierHitData();
        });
}
