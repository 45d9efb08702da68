#pragma once

#include <algorithm>

#include "engine/ecs/query.h"
#include "engine/job/parallel_multi_map.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/base/fixed_update_system_base.h"

struct EnemyAttackElement {
    Entity Enemy;
    int Damage = 0;
    RECORD(EnemyAttackElement, Damage)
};

// Makes small enemies attack the targets that they have found, soldiers before buildings.
class EnemyAttackSystem : public FixedUpdateSystemBase {
public:
    explicit EnemyAttackSystem(Scope& match);

    // The health that an attacker loses with each attack.
    static int CostOfAttack(int maxHealth) { return std::max(1, Mathd::RoundToInt(Fix(0.01) * maxHealth)); }

    void OnFixedUpdate(Fix now, Fix deltaTime) override;
    void AfterAllUpdate() override;
    void AddToHash(StateHash& hash) const override;

    // The attacks of the last pass, by the building's tile id and by the soldier's id.
    ParallelMultiMap<int, EnemyAttackElement> EnemyBuildingAttackMap, EnemySoldierAttackMap;

private:
    Query<const Entity, const EnemyAttackBuildingHitData, const EnemyAttackSoldierHitData, const EnemyHitFlyComponent,
          const EnemyBuffComponentData, EnemyAttackComponent, FixedPosition, UnitAnimation>
        _enemies;
};
