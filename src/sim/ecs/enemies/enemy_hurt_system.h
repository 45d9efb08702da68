#pragma once

#include "engine/ecs/query.h"
#include "engine/job/parallel_list.h"
#include "engine/job/parallel_multi_map.h"
#include "engine/job/parallel_set.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/enemies/kill_rewards.h"

struct MapGrid;
struct Parameters;
struct WeaponAttackElement;
struct WeaponHits;

struct SoldierHitEnemyInfo {
    Entity Soldier;
    Vector3d Position;   // The enemy's position.
    int Generation = 0;  // 0: the soldier's own shot. Above 0: caused by a weapon or by some buffs.
    bool Crit = false;
    int Damage = 0;
    RECORD(SoldierHitEnemyInfo, Position, Generation, Crit, Damage)
};

// Applies the damage of hits, thorns, fire and poison to enemies, and pays for killed ones.
class EnemyHurtSystem : public FixedUpdateSystemBase {
public:
    explicit EnemyHurtSystem(Scope& match);

    // Deletes the list that prevents the weapon from hitting an enemy twice. Call this after the weapon's arrival.
    void ForgetTargetsOf(Entity weapon) { _weaponHitTargetRecordMap.Remove(weapon); }

    void OnFixedUpdate(Fix now, Fix deltaTime) override;
    void AfterAllUpdate() override { _rewards.Pay(); }
    void AddToHash(StateHash& hash) const override;

    // The soldiers' hits in the last pass, and the hits that killed an enemy. SoldierRewards empties both lists.
    ParallelList<SoldierHitEnemyInfo> SoldierHitEnemyList, SoldierKillEnemyList;

    // The weapons that hit an enemy in the last pass. WeaponOnHitSystem empties it.
    ParallelSet<Entity> WeaponHitSet;

private:
    struct Victim;
    struct Impact;

    void Hurt(Victim& victim, Fix now);
    void ForEachHit(const Victim& victim, auto visit) const;
    void TakeHit(Victim& victim, const WeaponAttackElement& hit, Fix now);
    void Credit(const Victim& victim, const WeaponAttackElement& hit, ParallelList<SoldierHitEnemyInfo>& soldiers,
                ParallelList<BuildingHurtEnemyInfo>& buildings) const;
    void StartHitFly(Victim& victim, const Impact& impact, Fix now) const;
    void TakeLingeringDamage(Victim& victim, Fix now) const;
    void Die(Victim& victim, const Impact& impact, Fix now);
    void AddExplosion(int weaponId, Vector3d position);

    void ExpandPoison(Fix now);
    bool IsNearPoisonSource(Vector3d position) const;

    const Parameters& _parameters;
    const MapGrid& _land;
    WeaponHits& _hits;
    KillRewards _rewards;
    Query<const Entity, const EnemyExpComponent, EnemyAttackComponent, EnemyBuffComponentData, EnemyHitFlyComponent,
          EnemyBurnState, EnemyPoisonState, FixedPosition, UnitAnimation>
        _enemies;
    Query<const FixedPosition, EnemyPoisonState> _poisonable;

    ParallelMultiMap<Entity, Entity> _weaponHitTargetRecordMap;  // For each weapon, the enemies it can't hit again.
    ParallelMultiMap<int, Vector3d> _poisonExpandMap;            // Where poison spreads from in this pass, by quadrant.
};
