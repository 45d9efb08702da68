#pragma once

#include <vector>

#include "engine/ecs/query.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/base/soldier_components.h"
#include "sim/ecs/base/weapon_components.h"

class WeaponMotionSystem;
struct WeaponHits;

// Extra attacks that buffs give soldiers: weapons at intervals, and trampling.
// Must run before EnemyHurtSystem.
class SoldierBuffAttackSystem : public FixedUpdateSystemBase {
public:
    explicit SoldierBuffAttackSystem(Scope& match);

    void OnFixedUpdate(Fix now, Fix deltaTime) override;
    void AfterAllUpdate() override;
    void AddToHash(StateHash& hash) const override;

private:
    struct Shot {
        WeaponSpawnCommand weapon;
        const SoldierConfig* firer = nullptr;
        Vector2d facing;
    };

    void SoldierIntervalWeaponJob(Fix now);
    void SoldierTrampleDamageBuffSyncJob();

    WeaponMotionSystem& _weapons;
    WeaponHits& _hits;
    Query<const Entity, const SoldierComponentData, const SoldierCardComponentData, const FixedPosition,
          GameBuffComponent>
        _shooters;
    Query<const Entity, const FixedPosition, const GameBuffComponent, LastTramplePositionComponent> _walkers;
    std::vector<Shot> _shots;
};
