/*
 * Spawn turns a config row and a launch request into a weapon entity. It first copies the request,
 * then LayOutFlight corrects End and, for some motion types, Start. The entity is created last
 * because its position is taken from the corrected Start.
 */
#include "sim/ecs/weapons/weapon_spawn_system.h"

#include <algorithm>

#include "engine/ecs/world.h"
#include "sim/core/game_timer.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/ecs/base/buff_set.h"
#include "sim/math/random_helper.h"

// The lowest id is found once, and the match needs at least one player for that.
WeaponSpawnSystem::WeaponSpawnSystem(Scope& match)
    : _world(match.Need<World>()),
      _timer(match.Need<GameTimer>()),
      _tables(match.Need<MatchTables>()),
      _buffSets(match.Need<BuffSets>()),
      _lowestPlayerId(std::ranges::min(match.Need<MatchSetup>().players, {}, &LocalPlayerInfo::PlayerId).PlayerId) {}

const Table<WeaponConfig>& WeaponSpawnSystem::WeaponsOf(int64_t playerId) const {
    return _tables.Of(playerId != 0 ? playerId : _lowestPlayerId).Get<WeaponConfig>();
}

// The weapon keeps pointers to the row and the buffs, so both have to outlive it. A request
// without buffs gets the set from None(), so that Buffs is not null later.
Entity WeaponSpawnSystem::Spawn(const WeaponConfig& config, const AddWeaponInfo& info) {
    WeaponDataComponent weapon = {.ConfigId = config.id,
                                  .Config = &config,
                                  .Buffs = info.Buffs ? info.Buffs : &_buffSets.None(),
                                  .Start = info.StartPosition,
                                  .End = info.TargetPosition,
                                  .StartMovingTime = _timer.CurrentTime(),
                                  .DestroyLeft = config.destroy_delay,
                                  .Generation = info.Generation,
                                  .RealSpeed = info.RealSpeed,
                                  .RealAtk = info.RealAtk,
                                  .RealRadius = info.RealRadius};
    LayOutFlight(weapon, info);
    return _world.Create(weapon, info.WeaponSource, FixedPosition{.Position = weapon.Start});
}

void WeaponSpawnSystem::LayOutFlight(WeaponDataComponent& weapon, const AddWeaponInfo& info) const {
    const WeaponConfig& config = *weapon.Config;
    const Fix distance = weapon.Buffs->WeaponDistanceRate() * config.weapon_distance;
    weapon.RealDistance = info.DistanceDiff + distance;
    if (config.damage_type == DamageType::PATH) {  // The target only gives the direction.
        // A distance of 5 with a DistanceDiff of 2 reaches 7. With -5 the sum is zero, so the
        // plain 5 is used. If both are zero, the weapon stays at its start.
        const Fix reach = weapon.RealDistance != Fix::Zero ? weapon.RealDistance : distance;
        const Vector3d way = (weapon.End - weapon.Start).Normalized() * reach;
        weapon.End = reach == Fix::Zero ? weapon.Start : Standing(OnGround(weapon.Start + way));
    }
    // This has to come before the next step, which measures Start from the raised End.
    weapon.End.y += config.height_offset;
    // The requested start is replaced by a point straight above the target, so the weapon comes
    // down vertically.
    if (config.motion_type == MotionType::UP_DOWN) weapon.Start = weapon.End + Vector3d::Up * distance;
    if (config.motion_type == MotionType::CIRCLE)
        weapon.Start = StartOfCircle(weapon, info.WeaponSource.FromEntity, distance);
}

Vector3d WeaponSpawnSystem::StartOfCircle(const WeaponDataComponent& weapon, Entity firer, Fix radius) const {
    const auto* place = _world.TryGet<const FixedPosition>(firer);
    if (!place) return weapon.End;
    const Vector3d middle = place->Position;
    const int seed = int(_timer.CurrentTime() * 100 + middle.x + middle.z);
    // The second seed differs, since one seed for both would make x equal to z and start each
    // circle on the same diagonal.
    const Vector3d side = {RandomHelper::RandomFix01(seed), 0, RandomHelper::RandomFix01(seed + 1)};
    return middle + side.Normalized() * radius + Vector3d::Up * Fix::PointOne;
}
