/*
 * For each weapon in the hurt system's WeaponHitSet, this raises the hit count and may replace the
 * weapon with an explosion, which is itself a weapon. The old weapon is stopped through
 * WeaponMotionSystem, and the new one waits in WeaponCommands until that system launches it. The
 * set has to be emptied after each tick, or old hits would count again.
 */
#include "sim/ecs/weapons/weapon_on_hit_system.h"

#include "engine/base/scope.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/ecs/base/buff_set.h"
#include "sim/ecs/enemies/enemy_hurt_system.h"
#include "sim/ecs/weapons/weapon_motion_system.h"

WeaponOnHitSystem::WeaponOnHitSystem(Scope& match)
    : _world(match.Need<World>()),
      _hits(match.Need<WeaponHits>()),
      _hurt(match.Need<EnemyHurtSystem>()),
      _motion(match.Need<WeaponMotionSystem>()),
      _boomWeaponId(match.Need<Configurator>().GetParameters().BOOM_WEAPON_ID) {}

void WeaponOnHitSystem::OnFixedUpdate(Fix, Fix) {
    for (const Entity entity : _hurt.WeaponHitSet) {
        auto* weapon = _world.TryGet<WeaponDataComponent>(entity);
        if (!weapon) continue;
        const bool isFirstHit = ++weapon->HitCount == 1;
        // The explosion has generation 1 and the same buffs, so without the check on the
        // generation its own first hit would set off another one.
        if (isFirstHit && !weapon->Arrived && weapon->Generation == 0 && weapon->Buffs->BoomWhenHit())
            Explode(entity, *weapon);
    }
}

void WeaponOnHitSystem::Explode(Entity entity, WeaponDataComponent& weapon) {
    auto& place = _world.Get<FixedPosition>(entity);
    _motion.Stop(entity, weapon, place);
    // With no delay left, the motion system removes the stopped weapon the next time it updates.
    weapon.DestroyLeft = 0;
    _hits.WeaponCommands.Append({_boomWeaponId,
                                 {.StartPosition = place.Position,
                                  .TargetPosition = place.Position,
                                  .Generation = 1,
                                  .Buffs = weapon.Buffs,
                                  .RealAtk = weapon.Config->atk_0,
                                  .WeaponSource = _world.Get<WeaponSourceComponent>(entity)}});
}

void WeaponOnHitSystem::AfterAllUpdate() { _hurt.WeaponHitSet.Clear(); }
