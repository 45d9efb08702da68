#include "sim/ecs/enemies/enemy_hurt_system.h"

#include <algorithm>
#include <utility>

#include "engine/base/scope.h"
#include "sim/core/state_hash.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/data/tables/parameters.h"
#include "sim/ecs/base/weapon_hits.h"
#include "sim/ecs/enemies/enemy_hit_fly_system.h"
#include "sim/map/map_grid.h"
#include "sim/math/collision_detect_helper.h"
#include "sim/math/random_helper.h"

namespace {

constexpr Fix MinHitFlyInterval = Fix::Half;  // An enemy is thrown into the air at most once in this many seconds.
constexpr int PoisonQuadrantSize = 5;

// Whether fire or poison hurts the enemy now. If so, the lifetime of the fire or poison starts again.
bool IsLingeringDamageDue(auto& state, Fix now, Fix interval, Fix lifetime) {
    if (!state.Enabled) return false;
    state.Enabled = now - state.ActiveTime <= lifetime;
    if (!state.Enabled || state.ActiveTime + interval >= now) return false;
    state.ActiveTime = now;
    return true;
}

bool CountsAsHitOnce(const WeaponAttackElement& hit) {
    return hit.WeaponEntity != Entity() && !(hit.Flags & WeaponAttackFlag::IgnoreUniqueTarget);
}

}  // namespace

struct EnemyHurtSystem::Victim {
    Entity entity;
    const EnemyExpComponent& exp;
    EnemyAttackComponent& enemy;
    EnemyBuffComponentData& buff;
    EnemyHitFlyComponent& flight;
    EnemyBurnState& burn;
    EnemyPoisonState& poison;
    FixedPosition& place;
    UnitAnimation& animation;

    // All hits of a tick see the enemy as it was before the first hit.
    const int healthBefore = enemy.Health;
    const bool wasBurning = burn.Enabled, wasPoisoned = poison.Enabled;

    Fix HitFlyRate() const { return buff.GetHitFly(enemy.Config->hit_fly_rate); }

    int DamageOf(const WeaponAttackElement& hit) const {
        const int maxHealth = buff.GetMaxHp(enemy.Config->health);
        int damage = 0;
        if (hit.Atk > 0) {
            damage = healthBefore < maxHealth ? hit.Atk : hit.FullAtk;
            if (wasBurning) damage = std::max(damage, hit.BurnAtk);
            if (wasPoisoned) damage = std::max(damage, hit.PoisonAtk);
        }
        return hit.AtkPercent > 0 ? damage + int(hit.AtkPercent * maxHealth) : damage;
    }
};

// The combined effect of a tick's hits on one enemy, besides the damage.
struct EnemyHurtSystem::Impact {
    int flags = WeaponAttackFlag::None;
    bool explodes = false;  // Whether the enemy explodes if it dies in this tick.
    bool throws = false;
    Vector3d offset;
    Fix height = 1;

    void Add(const Victim& victim, const WeaponAttackElement& hit, int number, Fix now) {
        flags |= hit.Flags;
        if (!explodes && hit.ExplosionRate != 0) {
            const Vector3d& position = victim.place.Position;
            const int seed = Mathd::FloorToInt(position.x + position.z + now + number);
            explodes = RandomHelper::RandomFix01(seed) <= hit.ExplosionRate;
        }
        if (hit.HitFlyDistance > 0 && now - victim.flight.BeginTime >= MinHitFlyInterval && victim.HitFlyRate() > 0) {
            const Vector3d direction = (hit.Position - Standing(OnGround(hit.From))).Normalized();
            offset = offset + direction * (victim.HitFlyRate() * hit.HitFlyDistance);
            height = Mathd::Max(height, hit.HitFlyHeight);
            throws = true;
        }
    }
};

EnemyHurtSystem::EnemyHurtSystem(Scope& match)
    : _parameters(match.Need<Configurator>().GetParameters()),
      _land(match.Need<MapGrid>()),
      _hits(match.Need<WeaponHits>()),
      _rewards(match),
      _enemies(match.Need<World>()),
      _poisonable(match.Need<World>()) {}

void EnemyHurtSystem::OnFixedUpdate(Fix now, Fix) {
    _hits.WeaponsAttackEnemyMap.Index();
    _enemies.ForEachParallel([&](const Entity& entity, const EnemyExpComponent& exp, EnemyAttackComponent& enemy,
                                 EnemyBuffComponentData& buff, EnemyHitFlyComponent& flight, EnemyBurnState& burn,
                                 EnemyPoisonState& poison, FixedPosition& place, UnitAnimation& animation) {
        if (enemy.Health < 1) return;
        Victim victim = {entity, exp, enemy, buff, flight, burn, poison, place, animation};
        Hurt(victim, now);
    });
    ExpandPoison(now);
}

// Calls `visit(hit, number)` for each hit on the enemy. The numbers ascend, but can have gaps.
void EnemyHurtSystem::ForEachHit(const Victim& victim, auto visit) const {
    if (victim.flight.IsFlying) return;
    const HitAreas& areas = _hits.WeaponsAttackEnemyMap;
    const Vector2d point = OnGround(victim.place.Position);
    Entity lastWeapon;  // The last weapon found that may hit an enemy only once. Its other areas of damage are skipped.
    int number = 0;
    for (const int area : areas.Near(point)) {
        const WeaponAttackElement& hit = areas.All()[area];
        if (hit.Atk < 0) continue;
        ++number;
        if (Vector2d::DistanceSqr(point, OnGround(hit.Position)) > hit.Radius * hit.Radius) continue;
        if (CountsAsHitOnce(hit)) {
            if (std::exchange(lastWeapon, hit.WeaponEntity) == hit.WeaponEntity) continue;
            const std::span<const Entity> earlier = _weaponHitTargetRecordMap.Find(hit.WeaponEntity);
            if (std::ranges::find(earlier, victim.entity) != earlier.end()) continue;
        }
        visit(hit, number);
    }
}

void EnemyHurtSystem::Hurt(Victim& victim, Fix now) {
    Impact impact;
    ForEachHit(victim, [&](const WeaponAttackElement& hit, int number) {
        TakeHit(victim, hit, now);
        impact.Add(victim, hit, number, now);
    });
    if (victim.enemy.Health < 1) {  // For each hit in this tick, credits a kill to the soldier or tower that made it.
        ForEachHit(victim, [&](const WeaponAttackElement& hit, int) {
            Credit(victim, hit, SoldierKillEnemyList, _rewards.BuildingKillEnemyList);
        });
    }
    if (impact.throws && !victim.flight.Ignore) StartHitFly(victim, impact, now);
    TakeLingeringDamage(victim, now);

    const Vector3d& position = victim.place.Position;
    if (victim.wasBurning && impact.flags & WeaponAttackFlag::BurnExplosionWhenHit)
        AddExplosion(_parameters.HIT_BURN_EXPLOSION_WEAPON_ID, position);
    if (victim.wasPoisoned && impact.flags & WeaponAttackFlag::PoisonExpandWhenHit) {
        _poisonExpandMap.Add(CollisionDetectHelper::GetPositionToQuadrantKey(OnGround(position), PoisonQuadrantSize),
                             position);
    }
    if (victim.enemy.Health < 1) Die(victim, impact, now);
}

void EnemyHurtSystem::TakeHit(Victim& victim, const WeaponAttackElement& hit, Fix now) {
    victim.enemy.Health -= victim.DamageOf(hit);
    if (hit.Flags & WeaponAttackFlag::Poison) victim.poison = {true, now};
    if (hit.Flags & WeaponAttackFlag::Burn) victim.burn = {true, now};
    if (hit.Flags & WeaponAttackFlag::Crit) _rewards.WeaponCritSet.Add({hit.Atk, OnGround(hit.Position)});
    if (hit.WeaponEntity != Entity()) WeaponHitSet.Add(hit.WeaponEntity);
    if (CountsAsHitOnce(hit)) _weaponHitTargetRecordMap.Add(hit.WeaponEntity, victim.entity);
    Credit(victim, hit, SoldierHitEnemyList, _rewards.BuildingHitEnemyList);
}

void EnemyHurtSystem::Credit(const Victim& victim, const WeaponAttackElement& hit,
                             ParallelList<SoldierHitEnemyInfo>& soldiers,
                             ParallelList<BuildingHurtEnemyInfo>& buildings) const {
    const Vector3d& position = victim.place.Position;
    const bool isCrit = hit.Flags & WeaponAttackFlag::Crit;
    const int damage = victim.DamageOf(hit);
    if (hit.FromEntity != Entity()) soldiers.Append({hit.FromEntity, position, hit.Generation, isCrit, damage});
    if (const BuildingSource& tower = hit.FromBuilding; tower.Index != -1)
        buildings.Append({tower.Index, tower.ConfigId, position, hit.Generation, isCrit, damage});
}

void EnemyHurtSystem::StartHitFly(Victim& victim, const Impact& impact, Fix now) const {
    const Vector3d& start = victim.place.Position;
    victim.flight = {.IsFlying = true,
                     .BeginTime = now,
                     .Start = start,
                     .End = Standing(OnGround(start + impact.offset)),
                     .HitFlyHeight = impact.height * victim.HitFlyRate()};
    CheckAdjustHitFlyEndPosition(_land, victim.flight);
    victim.place.Lock = true;
    victim.buff.HitFlyRate *= _parameters.ENEMY_HITFLY_DECAY;
}

void EnemyHurtSystem::TakeLingeringDamage(Victim& victim, Fix now) const {
    EnemyAttackComponent& enemy = victim.enemy;
    if (enemy.Thorns > 0) enemy.Health -= std::exchange(enemy.Thorns, 0);
    if (IsLingeringDamageDue(victim.poison, now, _parameters.POISON_INTERVAL, _parameters.POISON_TIME))
        enemy.Health -= _parameters.POISON_DAMAGE;
    if (IsLingeringDamageDue(victim.burn, now, _parameters.BURT_INTERVAL, _parameters.BURT_TIME))
        enemy.Health -= _parameters.BURN_DAMAGE;
}

void EnemyHurtSystem::ExpandPoison(Fix now) {
    if (_poisonExpandMap.begin() == _poisonExpandMap.end()) return;
    _poisonable.ForEachParallel([&](const FixedPosition& place, EnemyPoisonState& poison) {
        if (!poison.Enabled && IsNearPoisonSource(place.Position)) poison = {true, now};
    });
    _poisonExpandMap.Clear();
}

// Only searches the quadrants within one tile of the position, even if the radius is larger.
bool EnemyHurtSystem::IsNearPoisonSource(Vector3d position) const {
    const Fix radius = _parameters.POISON_EXPAND_RADIUS;
    for (const int x : {-1, 1}) {
        for (const int z : {-1, 1}) {
            const Vector2d corner = OnGround(position) + Vector2d(x, z);
            const int key = CollisionDetectHelper::GetPositionToQuadrantKey(corner, PoisonQuadrantSize);
            for (const Vector3d& source : _poisonExpandMap.Find(key)) {
                if ((source - position).SqrMagnitude() < radius * radius) return true;
            }
        }
    }
    return false;
}

void EnemyHurtSystem::Die(Victim& victim, const Impact& impact, Fix now) {
    const EnemyConfig& row = *victim.enemy.Config;
    const Vector3d& position = victim.place.Position;
    if (impact.explodes) AddExplosion(row.explosion_weapon, position);
    if (victim.wasBurning && impact.flags & WeaponAttackFlag::BurnExplosionWhenKill)
        AddExplosion(_parameters.BURN_EXPLOSION_WEAPON_ID, position);
    if (victim.wasPoisoned && impact.flags & WeaponAttackFlag::PoisonExplosionWhenKill)
        AddExplosion(_parameters.POISON_EXPLOSION_WEAPON_ID, position);

    victim.enemy.DeadTime = now;
    victim.animation.Play(UnitClip::DIE, now);
    victim.place.LookAtDir = (-OnGround(position)).Normalized();
    victim.place.Lock = true;
    if (row.dead_convert == -1)
        _rewards.EnemyDeadList.Append({position, victim.enemy.EnemyConfigId, victim.buff.GetExp(victim.exp.Value)});
}

// The explosion belongs to no player, so it is the same on every device.
void EnemyHurtSystem::AddExplosion(int weaponId, Vector3d position) {
    _hits.WeaponCommands.Append({weaponId, {.StartPosition = position, .TargetPosition = position, .Generation = 1}});
}

void EnemyHurtSystem::AddToHash(StateHash& hash) const {
    _rewards.AddToHash(hash);
    for (const SoldierHitEnemyInfo& hit : SoldierHitEnemyList) hash.Shared("soldierHit", hit);
    for (const SoldierHitEnemyInfo& kill : SoldierKillEnemyList) hash.Shared("soldierKill", kill);
    for (const auto& [weapon, targets] : _weaponHitTargetRecordMap) hash.Shared("weaponTargets", targets.size());
}
