#pragma once

#include "sim/data/rows/account_rows.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/unit_rows.h"

// What a soldier's or a tower's card makes of the rows of its unit: the numbers that a match plays with and that the
// screens of the cards show. A building card's ratio is RatioAtLevel of its list.

int GetDamage(const FightCardConfig& card, const WeaponConfig& weapon);
int GetHealth(const FightCardConfig& card, const SoldierConfig& soldier);
int GetHealth(const FightCardConfig& card, const BuildingConfig& building, Fix buildingHealthMult);
int GetWeaponCount(const FightCardConfig& card, const SoldierConfig& soldier);
int GetWeaponCount(const FightCardConfig& card, const BuildingWeaponConfig& tower);
Fix GetAttackRadius(const FightCardConfig& card, const WeaponConfig& weapon);
Fix GetAttackDuration(const FightCardConfig& card, const SoldierConfig& soldier);
Fix GetAttackDuration(const FightCardConfig& card, const BuildingWeaponConfig& tower);
double GetAttackDistance(const FightCardConfig& card, const SoldierConfig& soldier);  // With one decimal.
Fix GetAttackDistance(const FightCardConfig& card, const BuildingWeaponConfig& tower);
double GetMovingSpeed(const FightCardConfig& card, const SoldierConfig& soldier);  // With one decimal.
Fix GetWeaponDistance(const FightCardConfig& card, const WeaponConfig& weapon);
Fix GetHitFly(const FightCardConfig& card, const WeaponConfig& weapon);
int GetSoldierCount(const FightCardConfig& card, int baseCount);
