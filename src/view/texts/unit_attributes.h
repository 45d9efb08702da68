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

// The attributes of soldiers or a tower at one level. Fractions are rounded to one decimal, as shown.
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
    std::vector<BuffWeaponAttr> attached;  // The weapons that the unit's own buffs add.
};

// Some buffs depend on these counts.
struct UnitCounts {
    int own = 0;       // Living soldiers of the group, or intact towers of the kind.
    int all = 0;       // All living soldiers and intact towers of the player.
    int sameBond = 0;  // How many of the player's groups and kinds of towers are in the unit's largest bond.
};
UnitCounts CountsFor(const MatchView& match, const SoldierGroupDao& group);
UnitCounts CountsFor(const MatchView& match, std::string_view tower, int64_t ownerId);

// Reads the values from the tables, and applies the unit's buffs in a match.
UnitValues ValuesOf(const SoldierConfig& soldier, int soldierCount, const Configurator& tables,
                    const BuffContainer& buffs = {}, UnitCounts counts = {});
UnitValues ValuesOf(const BuildingWeaponConfig& weapon, const BuildingConfig& tower, const Configurator& tables,
                    const BuffContainer& buffs = {}, UnitCounts counts = {});

// An attack's label ("dmg_area") and damage ("14×3+7"), a volley's damage ("14×3"), and the health ("∞" if endless).
std::string_view AttackKeyOf(const UnitValues& unit);
std::string AttackOf(const UnitValues& unit);
std::string Volley(int attack, int count);
std::string HealthText(const UnitValues& unit);

// The key and value of one attribute ("health", "120") for a PresetCardDetailItem.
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

// All attributes of a unit for its card, and those that the card's next level changes.
std::vector<AttributeText> DescribeCard(const UnitValues& unit, const Localization& texts);
std::vector<AttributeText> DescribeCardUpgrade(const UnitValues& now, const UnitValues& next);
