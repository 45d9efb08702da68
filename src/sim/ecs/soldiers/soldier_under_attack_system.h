#pragma once

#include "engine/ecs/query.h"
#include "engine/job/parallel_list.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/soldiers/soldier_events.h"
#include "sim/ecs/soldiers/soldier_rewards.h"

class EnemyAttackSystem;
class HitAreas;
class SoldierBehaviourSystem;

// Makes soldiers recover, take the damage of this tick, and die.
class SoldierUnderAttackSystem : public FixedUpdateSystemBase {
public:
    explicit SoldierUnderAttackSystem(Scope& match);

    void OnFixedUpdate(Fix now, Fix deltaTime) override;
    void AfterAllUpdate() override;

private:
    struct BackFire {
        Entity enemy;
        int damage = 0;
    };

    void TakeWeaponHits(SoldierComponentData& soldier, const BuffSet& buffs, Vector3d position);
    void TakeEnemyAttacks(SoldierComponentData& soldier, const BuffSet& buffs, SoldierHurtComponentData& hurt);
    void CalculateBackFire(const BuffSet& buffs, Entity attacker, int damage);

    World& _world;
    HitAreas& _weaponHits;
    const EnemyAttackSystem& _enemyAttacks;
    SoldierBehaviourSystem& _behaviour;
    const Fix _discount;  // The part of a weapon's damage that a soldier takes.
    SoldierRewards _rewards;
    Query<const SoldierCardComponentData, SoldierComponentData, GameBuffComponent, SoldierHurtComponentData,
          FixedPosition, UnitAnimation>
        _soldiers;
    ParallelList<BackFire> _backFire;
    ParallelList<SoldierDeadArg> _deaths;
};
