#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "sim/buffs/buff_container.h"
#include "sim/data/rows/unit_rows.h"

class Configurator;
class Localization;
class MatchView;
struct BuildingConfig;
struct BuildingWeaponConfig;
struct SoldierGroupDao;

// What a unit's buffs make of the damage in a weapon's row.
struct AttackBoons {
    Fix rate = 1;
    int added = 0;
    int On(int ownAttack) const { return int(rate * ownAttack) + added; }
};

// What soldiers or a tower can do at one of their levels. Fractions are rounded to the decimal that is shown.
struct UnitValues {
    static constexpr int Invulnerable = 99'999;

    int health = 0;
    int attack = 0, weaponCount = 1;
    AttackBoons attackBoons;
    int extraAttack = 0, extraCount = 0;  // Shots that buffs add to the soldiers' own do less.
    DamageType damageType = DamageType::DropPoint;
    float area = 0, flight = 0;                 // A shot's radius of damage, and the range of one that pierces.
    float interval = 0, range = 0, hitFly = 0;  // A trap goes off once, so it has no interval.
    float speed = 0;
    int soldierCount = 0, towerCount = 0;  // One of them is 0.
    std::vector<BuffWeaponAttr> attached;  // For each of the buffs that it brings along.
};

// What some buffs grow with.
struct UnitCounts {
    int own = 0;       // Living soldiers of the group, or whole towers of the kind.
    int all = 0;       // The same of all that the player has.
    int sameBond = 0;  // His groups and kinds of towers in the largest of the unit's bonds.
};
UnitCounts CountsFor(const MatchView& match, const SoldierGroupDao& group);
UnitCounts CountsFor(const MatchView& match, std::string_view tower, int64_t ownerId);

// As the tables say, and with the buffs that help the unit in a match.
UnitValues ValuesOf(const SoldierConfig& soldier, int soldierCount, const Configurator& tables,
                    const BuffContainer& buffs = {}, UnitCounts counts = {});
UnitValues ValuesOf(const BuildingWeaponConfig& weapon, const BuildingConfig& tower, const Configurator& tables,
                    const BuffContainer& buffs = {}, UnitCounts counts = {});

// "dmg_area", "14×3+7" and "∞": what the attack is called, and what it and the health are.
std::string_view AttackKeyOf(const UnitValues& unit);
std::string AttackOf(const UnitValues& unit);
std::string Volley(int attack, int count);
std::string HealthText(const UnitValues& unit);

// "health" and "120", as a PresetCardDetailItem takes them.
struct AttributeText {
    std::string_view key;
    std::string text;
};
struct AttributeTexts {
    std::vector<AttributeText> own, ofAttachedWeapons;
};

// The attributes that matter when a player chooses a unit, and those that a new level changes.
AttributeTexts DescribeUnit(const UnitValues& unit);
AttributeTexts DescribeUpgrade(const UnitValues& now, const UnitValues& next);

// All that a unit can do, as its card tells it, and what a new level of the card changes.
std::vector<AttributeText> DescribeCard(const UnitValues& unit, const Localization& texts);
std::vector<AttributeText> DescribeCardUpgrade(const UnitValues& now, const UnitValues& next);
