/*
 * Merges the factors and additions of a fight card with the base values of a soldier, tower,
 * weapon or building. ApplyFightCards writes several of the results into a player's tables, but
 * not the two that are rounded to one decimal: there it multiplies the exact values.
 */
#include "sim/data/lookups/card_stats.h"

#include <cmath>

#include "sim/math/mathd.h"

namespace {

// A tie goes to the even digit in the default rounding mode: 0.25 becomes 2.5, then 2, then 0.2.
double WithOneDecimal(Fix value) { return std::nearbyint(double(value) * 10) / 10; }

}  // namespace

int GetDamage(const FightCardConfig& card, const WeaponConfig& weapon) {
    return Mathd::CeilToInt(card.atk_mul * weapon.atk_0);
}

int GetHealth(const FightCardConfig& card, const SoldierConfig& soldier) {
    return Mathd::CeilToInt(card.health_mul * soldier.health);
}

int GetHealth(const FightCardConfig& card, const BuildingConfig& building, Fix buildingHealthMult) {
    // Rounds up only once, after both factors. With factors 1.5 and 1.25, a health of 101 gives
    // 189.375 and so 190; rounding up after each factor would give 191.
    return Mathd::CeilToInt(buildingHealthMult * card.health_mul * building.health_max);
}

int GetWeaponCount(const FightCardConfig& card, const SoldierConfig& soldier) {
    return card.b_c_add + soldier.weapon_count;
}

int GetWeaponCount(const FightCardConfig& card, const BuildingWeaponConfig& tower) {
    return card.b_c_add + tower.weapons_count;
}

Fix GetAttackRadius(const FightCardConfig& card, const WeaponConfig& weapon) {
    return card.atk_radiu_mul * weapon.atk_radius_0;
}

Fix GetAttackDuration(const FightCardConfig& card, const SoldierConfig& soldier) {
    // The factor is for speed, so it divides the time: 2 halves it.
    return soldier.AttackDuration() / card.atk_speed_mul;
}

Fix GetAttackDuration(const FightCardConfig& card, const BuildingWeaponConfig& tower) {
    return tower.AttackInterval() / card.atk_speed_mul;
}

double GetAttackDistance(const FightCardConfig& card, const SoldierConfig& soldier) {
    return WithOneDecimal(card.slight_mul * soldier.atk_distance);
}

Fix GetAttackDistance(const FightCardConfig& card, const BuildingWeaponConfig& tower) {
    return card.slight_mul * tower.atk_radius;
}

double GetMovingSpeed(const FightCardConfig& card, const SoldierConfig& soldier) {
    return WithOneDecimal(card.move_mul * soldier.moving_speed);
}

Fix GetWeaponDistance(const FightCardConfig& card, const WeaponConfig& weapon) {
    return card.weapon_dis_mul * weapon.weapon_distance;
}

Fix GetHitFly(const FightCardConfig& card, const WeaponConfig& weapon) {
    return Mathd::Max(card.hit_dis_mul * weapon.hit_fly_distance, weapon.hit_fly_height);
}

int GetSoldierCount(const FightCardConfig& card, int baseCount) { return baseCount + card.group_add; }
