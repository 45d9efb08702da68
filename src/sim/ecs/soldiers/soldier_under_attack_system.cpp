#include "sim/ecs/soldiers/soldier_under_attack_system.h"

#include <algorithm>

#include "sim/data/lookups/match_tables.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/base/weapon_hits.h"
#include "sim/ecs/buffs/soldier_buff_helper.h"
#include "sim/ecs/enemies/enemy_attack_system.h"
#include "sim/ecs/soldiers/soldier_behaviour_system.h"

namespace {

// Adds the recovered health when it is due. Also reduces health above the maximum.
void RecoverSoldierHealth(SoldierComponentData& soldier, GameBuffComponent& own, int nearbyEnemies, Fix now) {
    const BuffSet& buffs = *own.Buffs;
    const Fix speed = GetHealthRecoverSpeedRate(own, now) + buffs.HpRecoverSpeedByNearbyEnemyCount() * nearbyEnemies;
    const int maxHealth = MaxHealthOf(soldier, own);
    if (own.LastRecoverTime + 1 / speed < now) {
        soldier.Health += buffs.HealthRecoverValuePerSec() + int(buffs.HealthRecoverRatePerSec() * maxHealth);
        own.LastRecoverTime = now;
    }
    soldier.Health = std::min(soldier.Health, maxHealth);
}

}  // namespace

SoldierUnderAttackSystem::SoldierUnderAttackSystem(Scope& match)
    : _world(match.Need<World>()),
      _weaponHits(match.Need<WeaponHits>().WeaponsAttackSoldierMap),
      _enemyAttacks(match.Need<EnemyAttackSystem>()),
      _behaviour(match.Need<SoldierBehaviourSystem>()),
      _discount(match.Need<MatchTables>().Of(LocalPlayer).GetParameters().WEAPON_ATTACK_SOLDIER_DISCOUNT),
      _rewards(match),
      _soldiers(_world) {}

void SoldierUnderAttackSystem::OnFixedUpdate(Fix now, Fix) {
    _weaponHits.Index();
    _soldiers.ForEachParallel([&](const SoldierCardComponentData& card, SoldierComponentData& soldier,
                                  GameBuffComponent& buffs, SoldierHurtComponentData& hurt, FixedPosition& place,
                                  UnitAnimation& animation) {
        if (soldier.IsDead()) return;
        RecoverSoldierHealth(soldier, buffs, card.NearbyEnemyCount, now);
        TakeWeaponHits(soldier, *buffs.Buffs, place.Position);
        TakeEnemyAttacks(soldier, *buffs.Buffs, hurt);
        if (soldier.Dismissed) soldier.Health = -1;
        if (soldier.Health > 0) return;

        soldier.DeadTime = now;
        place.Lock = true;
        animation.Play(UnitClip::DIE, now);
        _deaths.Append({soldier.SoldierId, place.Position});
    });
    for (const auto& [enemy, damage] : _backFire) _world.Get<EnemyAttackComponent>(enemy).Thorns += damage;
    _backFire.Clear();
}

void SoldierUnderAttackSystem::TakeWeaponHits(SoldierComponentData& soldier, const BuffSet& buffs, Vector3d position) {
    for (const int number : _weaponHits.Near(OnGround(position))) {
        const WeaponAttackElement& hit = _weaponHits.All()[number];
        if ((hit.Position - position).SqrMagnitude() > hit.Radius * hit.Radius) continue;
        const bool heals = hit.Atk < 0;
        const int damage = heals ? hit.Atk : Mathd::CeilToInt(_discount * hit.Atk);
        soldier.Health -= damage;
        if (!heals) CalculateBackFire(buffs, hit.FromEntity, damage);
    }
}

void SoldierUnderAttackSystem::TakeEnemyAttacks(SoldierComponentData& soldier, const BuffSet& buffs,
                                                SoldierHurtComponentData& hurt) {
    for (const EnemyAttackElement& attack : _enemyAttacks.EnemySoldierAttackMap.Find(soldier.SoldierId)) {
        const int taken = attack.Damage - buffs.ReduceDamageValue() - int(buffs.ReduceDamageRate() * attack.Damage);
        if (taken < 1) continue;
        soldier.Health -= taken;
        hurt.Hurt = true;
        CalculateBackFire(buffs, attack.Enemy, attack.Damage);
    }
}

// Reflects damage to the attacker, who takes it in the next tick.
void SoldierUnderAttackSystem::CalculateBackFire(const BuffSet& buffs, Entity attacker, int damage) {
    const auto* enemy = _world.TryGet<const EnemyAttackComponent>(attacker);
    if (!enemy) return;
    const auto share = [](Fix rate, int of) { return rate > 0 ? std::max(1, Mathd::FloorToInt(rate * of)) : 0; };
    const int thorns = share(buffs.BackFireHpRate(), enemy->Health) + share(buffs.BackFireDamageRate(), damage);
    if (thorns > 0) _backFire.Append({attacker, thorns});
}

void SoldierUnderAttackSystem::AfterAllUpdate() {
    for (const auto& [soldierId, position] : _deaths) _behaviour.OnSoldierDead(soldierId, position);
    _deaths.Clear();
    _rewards.TakeKillsAndHits();
}
