#include "sim/ecs/weapons/soldier_buff_attack_system.h"

#include "engine/base/scope.h"
#include "sim/core/state_hash.h"
#include "sim/ecs/buffs/soldier_buff_helper.h"
#include "sim/ecs/weapons/soldier_weapon_source.h"
#include "sim/ecs/weapons/weapon_motion_system.h"

namespace {

constexpr Fix TrampleTriggerDistance = 1;

}  // namespace

SoldierBuffAttackSystem::SoldierBuffAttackSystem(Scope& match)
    : _weapons(match.Need<WeaponMotionSystem>()),
      _hits(match.Need<WeaponHits>()),
      _shooters(match.Need<World>()),
      _walkers(match.Need<World>()) {}

void SoldierBuffAttackSystem::OnFixedUpdate(Fix now, Fix) {
    _shots.clear();
    SoldierIntervalWeaponJob(now);
    SoldierTrampleDamageBuffSyncJob();
}

void SoldierBuffAttackSystem::SoldierIntervalWeaponJob(Fix now) {
    _shooters.ForEach([&](Entity entity, const SoldierComponentData& soldier, const SoldierCardComponentData& counts,
                          const FixedPosition& place, GameBuffComponent& own) {
        if (soldier.IsDead()) return;
        ForEachBuffOf(
            own, GameBuffType::NEW_WEAPON_INTERVAL, [&](SoldierBuffElement& element, const GameBuffConfig& buff) {
                const bool isAtEnemy = buff.Integer(3) == 0;
                if (element.UpdateTime + buff.Number(2) >= now || (isAtEnemy && soldier.ClosestPoint == NoPoint))
                    return;
                element.UpdateTime = now;
                const Vector3d point = isAtEnemy ? Standing(soldier.ClosestPoint) : place.Position;
                const AddWeaponInfo info = {.StartPosition = point,
                                            .TargetPosition = point,
                                            .Generation = 1,
                                            .Buffs = own.Buffs,
                                            .WeaponSource = SoldierWeaponSource(entity, soldier, counts, *own.Buffs)};
                _shots.push_back({{buff.Integer(1), info}, soldier.Config, place.LookAtDir});
            });
    });
}

void SoldierBuffAttackSystem::SoldierTrampleDamageBuffSyncJob() {
    _walkers.ForEach([&](Entity entity, const FixedPosition& place, const GameBuffComponent& own,
                         LastTramplePositionComponent& last) {
        const Vector3d position = place.Position;
        if ((position - last.Value).SqrMagnitude() < TrampleTriggerDistance * TrampleTriggerDistance) return;
        last.Value = position;
        for (const GameBuffConfig* buff : own.Buffs->Rows()) {
            if (buff->type != GameBuffType::TRAMPLE_DAMAGE) continue;
            _hits.WeaponsAttackEnemyMap.Add({.From = position,
                                             .Position = position,
                                             .Radius = buff->Number(2),
                                             .AtkPercent = buff->Number(1),
                                             .Generation = 1,
                                             .FromEntity = entity});
        }
    });
}

void SoldierBuffAttackSystem::AfterAllUpdate() {
    for (const auto& [weapon, firer, facing] : _shots) {
        _weapons.AddWeaponById(weapon.ID, weapon.Info);
        if (!firer->is_close_weapon)
            _weapons.SpawnWeaponAttackEffect(firer->attack_effect, weapon.Info.StartPosition,
                                             TurnEffect(*firer, {facing.x, 0, facing.y}));
    }
}

void SoldierBuffAttackSystem::AddToHash(StateHash& hash) const {
    for (const Shot& shot : _shots) hash.Shared("shot", shot.weapon);
}
