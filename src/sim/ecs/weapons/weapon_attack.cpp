#include "sim/ecs/weapons/weapon_attack.h"

#include <utility>

#include "sim/data/rows/unit_rows.h"
#include "sim/ecs/base/buff_set.h"
#include "sim/math/random_helper.h"

namespace {

constexpr Fix ShortShotDistance = 3;  // Only longer shots gain damage by their distance.

}  // namespace

void WeaponAttack::RecordWeaponAttack(Vector3d position, WeaponHits& hits) const {
    const WeaponConfig& config = *weapon.Config;
    HitAreas& areas = config.target == TargetType::Enemy ? hits.WeaponsAttackEnemyMap : hits.WeaponsAttackSoldierMap;
    for (auto [atk, radius] :
         {std::pair(config.atk_0, config.atk_radius_0), std::pair(config.atk_1, config.atk_radius_1)}) {
        if (weapon.RealAtk != 0) atk = weapon.RealAtk;
        if (weapon.RealRadius != Fix::Zero) radius = weapon.RealRadius;
        if (atk != 0) areas.Add(Hit(atk, radius, position));
    }
}

WeaponAttackElement WeaponAttack::Hit(int atk, Fix radius, Vector3d position) const {
    const BuffSet& buffs = *weapon.Buffs;
    const int seed = int(position.x + position.z + now * 100);
    const bool isCrit = IsCrit(seed);
    const int damage = Damage(atk, isCrit, seed);
    return {.WeaponEntity = entity,
            .From = weapon.Start,
            .Position = position,
            .Radius = radius * buffs.AtkRadiusRate(),
            .Atk = damage,
            .FullAtk = int(damage * buffs.AtkRateToFullHpEnemy()),
            .BurnAtk = int(damage * buffs.AtkRateToBurnEnemy()),
            .PoisonAtk = int(damage * buffs.AtkRateToPoisonEnemy()),
            .Generation = weapon.Generation,
            .HitFlyDistance = weapon.Config->hit_fly_distance * buffs.HitFlyDistanceRate(),
            .HitFlyHeight = weapon.Config->hit_fly_height,
            .FromEntity = source.FromEntity,
            .FromBuilding = source.Building,
            .ExplosionRate = buffs.ExplosionRate(),
            .Flags = Flags(isCrit, seed)};
}

// Never returns 0. Negative damage heals soldiers.
int WeaponAttack::Damage(int atk, bool isCrit, int seed) const {
    const BuffSet& buffs = *weapon.Buffs;
    int damage = buffs.AttackAddValue() + int(atk * DamageRate()) + int(source.MaxHealth * buffs.AttackHpRate());
    if (isCrit) damage = int(damage * (buffs.CritMult() + weapon.Config->crit_mult));
    if (const auto [low, high] = buffs.RandomAtkRateBounds(); low != Fix::One || high != Fix::One)
        damage = int(damage * RandomHelper::RandomFix(low, high, seed - 1));
    return damage != 0 ? damage : atk < 1 ? -1 : 1;
}

Fix WeaponAttack::DamageRate() const {
    const BuffSet& buffs = *weapon.Buffs;
    Fix rate = 1 + buffs.AttackAddRate();
    if (source.CurrentHealth >= source.MaxHealth) rate += buffs.FullHpAtkAddRate();
    if (const Fix nearDeath = buffs.LowHpAttackAddRate(); nearDeath != Fix::Zero)
        rate += Mathd::Max(0, Mathd::Lerp(Fix(source.CurrentHealth) / source.MaxHealth, nearDeath, 0));
    if (const Fix byTile = buffs.AtkRateByDistance(); byTile != Fix::Zero) {
        const Fix distance = Vector2d::Distance(OnGround(weapon.Start), OnGround(weapon.End));
        rate += Mathd::Max(0, (distance - ShortShotDistance) * byTile);
    }
    rate += buffs.AtkAddRateByEnemyCount() * enemyCount;
    rate += buffs.AtkRateByNearbyEnemy() * source.NearbyEnemyCount;
    rate += buffs.AtkRateByWeaponHitCount() * weapon.HitCount;
    rate += buffs.GetAtkRateByUnitCount(source.CurrentGroupUnitCount);
    rate += buffs.GetAtkRateByAllUnitCount(source.AllUnitCount);
    rate += buffs.GetAtkRateBySameTagCount(source.SameTagCount);
    return rate + buffs.GetAtkRateIfCountLessThan(source.SameTagCount);
}

bool WeaponAttack::IsCrit(int seed) const {
    const BuffSet& buffs = *weapon.Buffs;
    const Fix chance = weapon.Config->crit_rate + buffs.CritRate() +
                       buffs.GetCritRateBySameTagCount(source.SameTagCount) +
                       buffs.GetCritRateIfCountLessThan(source.SameTagCount);
    return source.AlwaysCrit || RandomHelper::RandomFix01(seed) < chance;
}

int WeaponAttack::Flags(bool isCrit, int seed) const {
    using namespace WeaponAttackFlag;
    const BuffSet& buffs = *weapon.Buffs;
    const WeaponConfig& config = *weapon.Config;
    int flags = isCrit ? Crit : WeaponAttackFlag::None;
    if (RandomHelper::RandomFix01(seed + 1) < buffs.PoisonRate() || (isCrit && buffs.CritPoison())) flags |= Poison;
    if (RandomHelper::RandomFix01(seed + 2) < buffs.BurnRate() || (isCrit && buffs.CritBurn())) flags |= Burn;
    if (buffs.PoisonExplosionWhenKill()) flags |= PoisonExplosionWhenKill;
    if (buffs.PoisonExpandWhenHit()) flags |= PoisonExpandWhenHit;
    if (buffs.BurnExplosionWhenKill()) flags |= BurnExplosionWhenKill;
    if (buffs.BurnExplosionWhenHit()) flags |= BurnExplosionWhenHit;
    if (config.damage_type == DamageType::PATH && config.weapon_distance == Fix::Zero) flags |= IgnoreUniqueTarget;
    return flags;
}
