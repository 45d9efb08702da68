#include "sim/ecs/soldiers/soldier_rewards.h"

#include <algorithm>

#include "engine/base/guarded.h"
#include "engine/base/scope.h"
#include "engine/ecs/world.h"
#include "sim/core/game_timer.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/ecs/buffs/soldier_buff_helper.h"
#include "sim/ecs/enemies/enemy_hurt_system.h"
#include "sim/ecs/weapons/soldier_weapon_source.h"
#include "sim/ecs/weapons/weapon_motion_system.h"
#include "sim/math/random_helper.h"

namespace {

// Heals the soldier by `value` plus `rate` times his maximum health.
void RewardSoldierWithHealth(SoldierComponentData& soldier, const GameBuffComponent& buffs, int value, Fix rate) {
    if (value == 0 && rate == 0) return;
    const int maxHealth = MaxHealthOf(soldier, buffs);
    soldier.Health = std::min(soldier.Health + value + int(rate * maxHealth), maxHealth);
}

// Draws an angle in degrees, but uses it as radians. The directions are random all the same.
Vector3d DrawRewardWay(Fix seed, Fix length) {
    const Fix angle = RandomHelper::RandomFix(0, 360, Mathd::FloorToInt(seed));
    return Vector3d::RotateAround(Vector3d::Forward, Vector3d::Up, angle).Normalized() * length;
}

}  // namespace

SoldierRewards::SoldierRewards(Scope& match)
    : _world(match.Need<World>()),
      _timer(match.Need<GameTimer>()),
      _enemies(match.Need<EnemyHurtSystem>()),
      _weapons(match.Need<WeaponMotionSystem>()),
      _events(match.Need<EventBus>()) {}

void SoldierRewards::TakeKillsAndHits() {
    const auto take = [](auto& list, auto&& step) {
        Guarded(typeid(SoldierRewards), [&] { std::ranges::for_each(list, step); });
    };
    take(_enemies.SoldierKillEnemyList, [this](const SoldierHitEnemyInfo& kill) { OnSoldierKillEnemy(kill); });
    take(_enemies.SoldierHitEnemyList, [this](const SoldierHitEnemyInfo& hit) { OnSoldierHitEnemy(hit); });
    take(_launches, [this](const WeaponSpawnCommand& weapon) { _weapons.AddWeaponById(weapon.ID, weapon.Info); });
    for (const SoldierDamageArg& dealt : _damage) _events.Dispatch<ON_SOLDIER_DAMAGE_DEALT>(dealt);

    _enemies.SoldierKillEnemyList.Clear();
    _enemies.SoldierHitEnemyList.Clear();
    _launches.clear();
    _damage.clear();
}

void SoldierRewards::OnSoldierKillEnemy(const SoldierHitEnemyInfo& kill) {
    auto* soldier = _world.TryGet<SoldierComponentData>(kill.Soldier);
    if (!soldier || soldier->IsDead()) return;
    auto& own = _world.Get<GameBuffComponent>(kill.Soldier);
    RewardSoldierWithHealth(*soldier, own, own.Buffs->RecoverValueWhenKill(), own.Buffs->RecoverRateWhenKill());
    if (kill.Generation != 0) return;

    const Fix now = _timer.CurrentTime();
    ForEachBuffOf(own, GameBuffType::NEW_WEAPON_WHEN_KILL, [&](SoldierBuffElement& element, const GameBuffConfig& row) {
        if (element.UpdateTime + row.Number(3) > now) return;
        element.UpdateTime = now;
        Launch(row.Integer(1), kill, DrawRewardWay(kill.Position.x + kill.Position.y + now, row.Number(2)));
    });
}

void SoldierRewards::OnSoldierHitEnemy(const SoldierHitEnemyInfo& hit) {
    auto* soldier = _world.TryGet<SoldierComponentData>(hit.Soldier);
    if (!soldier) return;
    RecordDamage(*soldier, hit.Damage);
    if (soldier->IsDead()) return;
    const auto& own = _world.Get<const GameBuffComponent>(hit.Soldier);
    const BuffSet& buffs = *own.Buffs;
    RewardSoldierWithHealth(*soldier, own, buffs.RecoverValueWhenHit(), buffs.RecoverRateWhenHit());
    if (hit.Crit) RewardSoldierWithHealth(*soldier, own, 0, buffs.CritRecoverHpRate());

    using enum GameBuffType;
    if (hit.Generation != 0 || !(buffs.HaveBuff(NEW_WEAPON_WHEN_HIT) || buffs.HaveBuff(NEW_WEAPON_RATE_WHEN_HIT)))
        return;
    const Fix now = _timer.CurrentTime();
    for (const GameBuffConfig* row : buffs.Rows()) {
        if (row->type == NEW_WEAPON_WHEN_HIT) {
            const Vector3d way = DrawRewardWay(hit.Position.x + hit.Position.y + now * 100, row->Number(3));
            for (int count = 0; count < row->Integer(2); ++count) Launch(row->Integer(1), hit, way);
        } else if (row->type == NEW_WEAPON_RATE_WHEN_HIT) {
            const int seed = Mathd::FloorToInt(hit.Position.x + hit.Position.y * now + row->Integer(1));
            if (RandomHelper::RandomFix01(seed) < row->Number(2)) Launch(row->Integer(1), hit, Vector3d::Zero);
        }
    }
}

// Adds up the damage by kind of soldier, because a tick can have thousands of hits.
void SoldierRewards::RecordDamage(const SoldierComponentData& soldier, int damage) {
    const std::string_view key = soldier.Group->soldier_key_prefix;
    const auto isOfKind = [&](const SoldierDamageArg& sum) {
        return sum.key.data() == key.data() && sum.playerId == soldier.PlayerId;
    };
    if (const auto sum = std::ranges::find_if(_damage, isOfKind); sum != _damage.end()) {
        sum->damage += damage;
    } else {
        _damage.push_back({soldier.PlayerId, key, damage});
    }
}

void SoldierRewards::Launch(int weaponId, const SoldierHitEnemyInfo& hit, Vector3d way) {
    const auto& soldier = _world.Get<const SoldierComponentData>(hit.Soldier);
    const auto& card = _world.Get<const SoldierCardComponentData>(hit.Soldier);
    const BuffSet& buffs = *_world.Get<const GameBuffComponent>(hit.Soldier).Buffs;
    _launches.push_back({weaponId,
                         {.StartPosition = hit.Position,
                          .TargetPosition = hit.Position + way,
                          .Generation = hit.Generation + 1,
                          .Buffs = &buffs,
                          .WeaponSource = SoldierWeaponSource(hit.Soldier, soldier, card, buffs)}});
}
