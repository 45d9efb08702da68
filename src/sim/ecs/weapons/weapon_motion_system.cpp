/*
 * Each tick has two phases. OnFixedUpdate moves the weapons in parallel and only collects hits,
 * effects, sounds, arrivals and commands for new weapons in lists. AfterAllUpdate then works
 * through its lists one step at a time and empties them. In between, other systems can stop
 * weapons or add commands of their own. A weapon that has arrived keeps its entity until its
 * DestroyLeft has run out.
 */
#include "sim/ecs/weapons/weapon_motion_system.h"

#include <algorithm>
#include <utility>

#include "engine/base/guarded.h"
#include "engine/base/scope.h"
#include "sim/core/cues.h"
#include "sim/core/state_hash.h"
#include "sim/ecs/base/buff_set.h"
#include "sim/ecs/base/building_blows.h"
#include "sim/ecs/base/soldier_components.h"
#include "sim/ecs/enemies/enemy_hurt_system.h"
#include "sim/ecs/enemies/enemy_space_division_system.h"
#include "sim/ecs/weapons/weapon_attack.h"
#include "sim/ecs/weapons/weapon_flight.h"
#include "sim/ecs/weapons/weapon_spawn_system.h"
#include "sim/map/map_grid.h"
#include "sim/math/random_helper.h"

namespace {

// A fast weapon hits at most this many points between its last hit and its new position.
constexpr int MostHitsOnTheWay = 100;

// A weapon splits into several. Returns the degrees by which the new weapon `number` turns aside.
Fix SplitAngle(int number, int degreesApart, Fix now) {
    // This value asks for a random angle of up to 30 degrees to either side instead of a fixed
    // spacing.
    constexpr int ByChance = -1;
    if (degreesApart == ByChance) return RandomHelper::RandomFix(-30, 30, Mathd::FloorToInt(now));
    // Even numbers turn to the negative side and odd ones to the positive side. With degreesApart
    // 20, numbers 0 to 3 give -10, 20, -30 and 40. Halving after the conversion to Fix keeps half
    // degrees, such as -7.5 for 15.
    return Fix((number % 2 == 1 ? 1 : -1) * (number + 1) * degreesApart) * Fix::Half;
}

}  // namespace

// The query is built from the _world member, so _world has to stay declared before _weapons.
WeaponMotionSystem::WeaponMotionSystem(Scope& match)
    : _world(match.Need<World>()),
      _events(match.Need<EventBus>()),
      _cues(match.Need<Cues>()),
      _land(match.Need<MapGrid>()),
      _hits(match.Need<WeaponHits>()),
      _spawner(match.Need<WeaponSpawnSystem>()),
      _enemies(match.Need<EnemySpaceDivisionSystem>()),
      _buildings(match.Need<EnemyAttackBuildingDetectSystem>()),
      _hurt(match.Need<EnemyHurtSystem>()),
      _weapons(_world) {}

// The row comes from the table of the player in info.WeaponSource, so one id can stand for
// different values for two players.
void WeaponMotionSystem::AddWeaponById(int weaponId, const AddWeaponInfo& info) {
    AddWeaponByConfig(_spawner.WeaponsOf(info.WeaponSource.PlayerId).At(weaponId), info);
}

void WeaponMotionSystem::AddWeaponByKey(std::string_view weaponKey, const AddWeaponInfo& info) {
    AddWeaponByConfig(_spawner.WeaponsOf(info.WeaponSource.PlayerId).Find(weaponKey), info);
}

void WeaponMotionSystem::AddWeaponByConfig(const WeaponConfig* config, const AddWeaponInfo& info) {
    // A null config launches nothing and gives no message.
    if (config) _spawner.Spawn(*config, info);
}

void WeaponMotionSystem::SpawnWeaponAttackEffect(std::string_view key, Vector3d position, Vector3d direction) {
    if (NamesSomething(key)) _cues.Show<PLAY_EFFECT>({.key = key, .position = position, .direction = direction});
}

void WeaponMotionSystem::OnFixedUpdate(Fix now, Fix deltaTime) {
    // Read once before the loop, so that all weapons of this tick calculate with the same number.
    const int enemyCount = _enemies.EnemyCount();
    _weapons.ForEachParallel(
        [&](Entity entity, WeaponDataComponent& weapon, FixedPosition& place, const WeaponSourceComponent& source) {
            if (weapon.Arrived) {
                weapon.DestroyLeft -= deltaTime;
            } else {
                // The attack holds a reference to the same weapon that Fly changes, so it sees the
                // new values at once.
                Fly({entity, weapon, source, now, enemyCount}, weapon, place, deltaTime);
            }
            // This is also checked in the tick of arrival, so a weapon with nothing left goes at
            // once. With 1 left and a deltaTime of 0.5, it goes two ticks after it arrived.
            if (!weapon.Arrived || weapon.DestroyLeft > Fix::Zero) return;
            // The query is still running over the entities, so the removal has to wait.
            _world.DestroyLater(entity);
            QueueEffect({weapon.Config->destroy_effect, place.Position, {}, WeaponFlight::Radius(weapon)});
        });
    // This has to follow the parallel loop, when no weapon adds hits any more.
    _hits.WeaponsAttackEnemyMap.Index();
    _hits.WeaponsAttackSoldierMap.Index();
}

void WeaponMotionSystem::Fly(const WeaponAttack& attack, WeaponDataComponent& weapon, FixedPosition& place,
                             Fix deltaTime) {
    // The speed is drawn once, before the first Move. Progress divides by it, so a new draw in
    // each tick would make the weapon jump back and forth along its way.
    if (std::exchange(weapon.FirstBorn, false)) {
        QueueEffect({weapon.Config->born_effect, place.Position});
        weapon.RealSpeed = WeaponFlight::DrawSpeed(weapon, attack.now);
    }
    Move(attack, weapon, place, deltaTime);
    if (weapon.Config->damage_type == DamageType::PATH) HurtAlongPath(attack, weapon, place.Position);
    // Water comes before landing: a weapon that sinks makes no landing hit and does not split.
    // Hits it has already made along its path in this tick still count.
    if (IsInWater(weapon, place.Position)) {
        Sink(attack.entity, weapon, place);
    } else if (weapon.Arrived) {
        Land(attack, place.Position);
    }
}

void WeaponMotionSystem::Move(const WeaponAttack& attack, WeaponDataComponent& weapon, FixedPosition& place,
                              Fix deltaTime) {
    const Fix progress = WeaponFlight::Progress(weapon, attack.now);
    if (weapon.Config->motion_type == MotionType::CIRCLE) {
        const auto* middle = _world.TryGet<const LastPositionComponent>(attack.source.FromEntity);
        // Without the position of its firer the circle has no middle, so the weapon stops where it
        // is.
        if (!middle || progress >= 1) return Stop(attack.entity, weapon, place);
        place.Position = WeaponFlight::Circle(weapon, place.Position, middle->Value, deltaTime);
    } else if (progress < 1) {
        place.Position = WeaponFlight::PositionAt(weapon, progress);
    } else {
        // Progress rarely ends at exactly 1, so the weapon is set on its target before the landing
        // uses its position.
        place.Position = weapon.End;
        Stop(attack.entity, weapon, place);
    }
}

void WeaponMotionSystem::Stop(Entity entity, WeaponDataComponent& weapon, FixedPosition& place) {
    place.Lock = true;
    // Sink can stop a weapon that Move has stopped in the same tick. The exchange makes sure that
    // it is listed only once.
    if (!std::exchange(weapon.Arrived, true)) _arrived.Append(entity);
}

// Hits after each damage interval. A fast weapon also hits along its way.
void WeaponMotionSystem::HurtAlongPath(const WeaponAttack& attack, WeaponDataComponent& weapon, Vector3d position) {
    // The last time and position change only when a hit is due, so the next hit covers the whole
    // way since the last one and not just one tick.
    if (attack.now - weapon.LastHitTime <= weapon.Config->damage_interval) return;
    const Vector3d from = std::exchange(weapon.LastHitPosition, position);
    weapon.LastHitTime = attack.now;
    const Fix radius = WeaponFlight::Radius(weapon), gap = Vector3d::Distance(position, from);
    // A last position at the origin counts as no earlier hit, so there is no way to fill yet.
    if (from != Vector3d::Zero && gap > radius) {
        // With a gap of 5 and a radius of 2 there are 3 points, at 0, 1.67 and 3.33, and the call
        // after the loop adds the one at 5. The spacing stays within the radius unless the upper
        // limit cuts the count.
        const int count = std::min(Mathd::CeilToInt(gap / radius), MostHitsOnTheWay);
        const Vector3d step = (position - from).Normalized() * (gap / count);
        for (int number = 0; number < count; ++number) attack.RecordWeaponAttack(from + step * number, _hits);
    }
    attack.RecordWeaponAttack(position, _hits);
}

// Always false for close-range weapons and for weapons that are not aimed at enemies.
bool WeaponMotionSystem::IsInWater(const WeaponDataComponent& weapon, Vector3d position) const {
    const WeaponConfig& config = *weapon.Config;
    // A weapon still in flight counts as down only at exactly this height, so one that passes high
    // above water flies on.
    const bool isDown = weapon.Arrived || position.y == 1 + config.height_offset;
    return isDown && _land.GetTerrainByIndex(TileAt(OnGround(position))) == TileType::WATER &&
           config.target == TargetType::Enemy && !config.IsCloseWeapon();
}

void WeaponMotionSystem::Sink(Entity entity, WeaponDataComponent& weapon, FixedPosition& place) {
    Stop(entity, weapon, place);
    // OnFixedUpdate checks this after Fly returns, so the weapon is destroyed in this tick without
    // its usual delay.
    weapon.DestroyLeft = 0;
    QueueEffect({"vfx_fall_into_water", place.Position, {}, WeaponFlight::Radius(weapon)});
    _sounds.Append({"sfx_fall_into_water", place.Position});
}

void WeaponMotionSystem::Land(const WeaponAttack& attack, Vector3d position) {
    const WeaponDataComponent& weapon = attack.weapon;
    const WeaponConfig& config = *weapon.Config;
    if (NamesSomething(config.end_sound)) _sounds.Append({config.end_sound, position});
    QueueEffect({config.end_effect, position, {}, WeaponFlight::Radius(weapon), config.shake_value, config.haptic});
    attack.RecordWeaponAttack(position, _hits);
    // The new weapons share these buffs but have generation 1. Without the check on the generation
    // they would split again and again.
    if (weapon.Generation == 0 && weapon.Buffs->HaveBuff(GameBuffType::SPLIT_NEW_WEAPON)) Split(attack, position);
}

void WeaponMotionSystem::Split(const WeaponAttack& attack, Vector3d position) {
    const WeaponDataComponent& weapon = attack.weapon;
    const Vector3d onwards = (weapon.End - weapon.Start).Normalized();
    for (const GameBuffConfig* buff : weapon.Buffs->Rows()) {
        // In these rows, parameter 1 is the id of the new weapon, 2 the number of weapons, 3 the
        // degrees between them and 4 the distance to their targets.
        if (buff->type != GameBuffType::SPLIT_NEW_WEAPON) continue;
        for (int number = 0; number < buff->Integer(2); ++number) {
            const Fix angle = Mathd::Deg2Rad * SplitAngle(number, buff->Integer(3), attack.now);
            Vector3d way = Vector3d::RotateAround(onwards, Vector3d::Up, angle);
            // Height is removed before normalizing, so the new weapons fly level and their targets
            // lie at the full distance.
            way.y = 0;
            _hits.WeaponCommands.Append({buff->Integer(1),
                                         {.StartPosition = position,
                                          .TargetPosition = position + way.Normalized() * buff->Number(4),
                                          .Generation = weapon.Generation + 1,
                                          .Buffs = weapon.Buffs,
                                          .WeaponSource = attack.source}});
        }
    }
}

// `effect.scale` is a radius here, but effects are scaled by their diameter.
void WeaponMotionSystem::QueueEffect(PlayEffectArg effect) {
    effect.scale *= 2;
    if (NamesSomething(effect.key)) _effects.Append(effect);
}

// Clears all lists even if a step fails, so that no hit counts again in the next tick.
void WeaponMotionSystem::AfterAllUpdate() {
    // Each step is guarded separately, so a failure in one does not keep the later ones from
    // running.
    for (const auto step : {&WeaponMotionSystem::ForgetArrivedWeapons, &WeaponMotionSystem::ShowEffects,
                            &WeaponMotionSystem::LaunchQueuedWeapons, &WeaponMotionSystem::AttackBuildings})
        Guarded(typeid(*this), [&] { (this->*step)(); });
    _arrived.Clear();
    _effects.Clear();
    _sounds.Clear();
    _hits.WeaponCommands.Clear();
    _hits.WeaponsAttackEnemyMap.Clear();
    _hits.WeaponsAttackSoldierMap.Clear();
}

void WeaponMotionSystem::ForgetArrivedWeapons() {
    // This waits until now because Stop can run inside the parallel loop, where it may only add to
    // a list.
    for (const Entity weapon : _arrived) _hurt.ForgetTargetsOf(weapon);
}

void WeaponMotionSystem::ShowEffects() {
    for (const PlayEffectArg& effect : _effects) _cues.Show<PLAY_EFFECT>(effect);
    for (const PlaySoundArg& sound : _sounds) _cues.Show<PLAY_SOUND>(sound);
}

void WeaponMotionSystem::LaunchQueuedWeapons() {
    // No query runs here, so entities can be created. The new weapons have missed this tick's
    // OnFixedUpdate and first move in the next one.
    for (const auto& [id, info] : _hits.WeaponCommands) AddWeaponById(id, info);
}

// Only a weapon's first hit of the tick counts for buildings.
void WeaponMotionSystem::AttackBuildings() {
    Entity lastWeapon;
    for (const WeaponAttackElement& hit : _hits.WeaponsAttackSoldierMap.All()) {
        // This compares neighbours only, so it relies on All() returning the hits of one weapon in
        // a row.
        if (std::exchange(lastWeapon, hit.WeaponEntity) == hit.WeaponEntity) continue;
        const Vector2d point = OnGround(hit.Position);
        _buildings.GetBuildingsAround(point, _nearBuildings);
        for (const BuildingInfoElement& building : _nearBuildings) {
            // The two circles have to touch: a hit radius of 2 and a building radius of 1 reach up
            // to a distance of 3, compared as 9 to avoid the root.
            const Fix reach = hit.Radius + building.Radius;
            if (Vector2d::DistanceSqr(building.Pos, point) > reach * reach) continue;
            OnBuildingAttackedArg attack = {MapAlgorithms::GetTileIndexById(building.ID), hit.Atk, hit.FromEntity};
            _events.Dispatch<ON_BUILDING_ATTACKED>(attack);
        }
    }
}

// Leaves out the hits on enemies: they have taken effect by the end of the tick.
void WeaponMotionSystem::AddToHash(StateHash& hash) const {
    for (const WeaponSpawnCommand& command : _hits.WeaponCommands) hash.Shared("command", command);
    for (const WeaponAttackElement& hit : _hits.WeaponsAttackSoldierMap.All()) hash.Shared("hit", hit);
}
