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

// How a unit's buffs change the damage in a weapon's row.
struct AttackBoons {
    Fix rate = 1;
    int added = 0;
    int On(int ownAttack) const { return int(rate * ownAttack) + added; }
};

// The attributes of soldiers or a tower at one level. The floats are rounded to one decimal, as shown.
struct UnitValues {
    static constexpr int Invulnerable = 99'999;

    int health = 0;
    int attack = 0, weaponCount = 1;
    AttackBoons attackBoons;
    int extraAttack = 0, extraCount = 0;  // A soldier's extra shots from buffs, which do less damage.
    DamageType damageType = DamageType::DropPoint;
    float area = 0, flight = 0;                 // The radius of a shot's damage, and how far a piercing shot flies.
    float interval = 0, range = 0, hitFly = 0;  // `interval` is 0 for a trap, which goes off once.
    float speed = 0;
    int soldierCount = 0, towerCount = 0;  // At least one of them is 0.
    // The weapons that the unit's own buffs add, with an entry for each buff. `count` is 0 if the buff adds no weapon.
    std::vector<BuffWeaponAttr> attached;
};

// Some buffs depend on these counts.
struct UnitCounts {
    int own = 0;       // Living soldiers of the group. For a tower: the player's towers of its kind, without ruins.
    int all = 0;       // All living soldiers of the player, and his towers that are not ruins.
    int sameBond = 0;  // How many of the player's groups and kinds of towers share the unit's commonest tag.
};
UnitCounts CountsFor(const MatchView& match, const SoldierGroupDao& group);
UnitCounts CountsFor(const MatchView& match, std::string_view tower, int64_t ownerId);

// Reads the values from the tables, and applies the unit's buffs in a match.
UnitValues ValuesOf(const SoldierConfig& soldier, int soldierCount, const Configurator& tables,
                    const BuffContainer& buffs = {}, UnitCounts counts = {});
UnitValues ValuesOf(const BuildingWeaponConfig& weapon, const BuildingConfig& tower, const Configurator& tables,
                    const BuffContainer& buffs = {}, UnitCounts counts = {});

// For example "dmg_area". Each page has its own limit for the radius of an area hit.
std::string_view AttackKeyOf(const UnitValues& unit, bool hitsArea);
std::string AttackOf(const UnitValues& unit);    // For example "14×3+7".
std::string Volley(int attack, int count);       // For example "14×3".
std::string HealthText(const UnitValues& unit);  // "∞" for an invulnerable unit.

// One attribute as the player sees it: its key ("health") and its value ("120").
struct AttributeText {
    std::string_view key;
    std::string text;
};
struct AttributeTexts {
    std::vector<AttributeText> own, ofAttachedWeapons;
};

// Only the attributes that matter when a player chooses a unit.
AttributeTexts DescribeUnit(const UnitValues& unit);
// Only attributes that differ.
AttributeTexts DescribeUpgrade(const UnitValues& now, const UnitValues& next);

// The unit's attributes for its card.
std::vector<AttributeText> DescribeCard(const UnitValues& unit, const Localization& texts);
// Only the attributes that differ between two levels of the card.
std::vector<AttributeText> DescribeCardUpgrade(const UnitValues& now, const UnitValues& next);
