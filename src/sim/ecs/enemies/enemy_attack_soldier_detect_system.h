#pragma once

#include "engine/ecs/query.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/base/fixed_update_system_base.h"

class AttackTargets;

// Looks for a soldier within the range of each small enemy.
class EnemyAttackSoldierDetectSystem : public FixedUpdateSystemBase {
public:
    explicit EnemyAttackSoldierDetectSystem(Scope& match);

    void OnFixedUpdate(Fix now, Fix deltaTime) override;

private:
    const AttackTargets& _soldiers;
    Query<const FixedPosition, const EnemyAttackComponent, EnemyAttackSoldierHitData> _enemies;
};
