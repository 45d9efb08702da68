/*
 * Computes single values from one card row and one row of a unit, weapon or building, without
 * looking anything up or changing its arguments. Pass rows with their base values: the rows in a
 * player's tables already include the card, and would get its effect twice.
 */
#pragma once

#include "sim/data/rows/account_rows.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/unit_rows.h"

// The values of a soldier or tower with a player's card. For a BuildingCardConfig, use RatioAtLevel.

int GetDamage(const FightCardConfig& card, const WeaponConfig& weapon);
int GetHealth(const FightCardConfig& card, const SoldierConfig& soldier);
int GetHealth(const FightCardConfig& card, const BuildingConfig& building, Fix buildingHealthMult);
int GetWeaponCount(const FightCardConfig& card, const SoldierConfig& soldier);
int GetWeaponCount(const FightCardConfig& card, const BuildingWeaponConfig& tower);
Fix GetAttackRadius(const FightCardConfig& card, const WeaponConfig& weapon);
// `atk_speed_mul` must not be 0, because it is the divisor here and for towers.
Fix GetAttackDuration(const FightCardConfig& card, const SoldierConfig& soldier);
Fix GetAttackDuration(const FightCardConfig& card, const BuildingWeaponConfig& tower);
double GetAttackDistance(const FightCardConfig& card, const SoldierConfig& soldier);  // Rounded to one decimal.
Fix GetAttackDistance(const FightCardConfig& card, const BuildingWeaponConfig& tower);
double GetMovingSpeed(const FightCardConfig& card, const SoldierConfig& soldier);  // Rounded to one decimal.
Fix GetWeaponDistance(const FightCardConfig& card, const WeaponConfig& weapon);
// At least `hit_fly_height`, which the card does not scale.
Fix GetHitFly(const FightCardConfig& card, const WeaponConfig& weapon);
int GetSoldierCount(const FightCardConfig& card, int baseCount);
