#include "view/texts/unit_attributes.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/text/numbers.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"
#include "view/texts/value_texts.h"

namespace {

float Shown(Fix value) { return std::round(float(value) * 10) / 10; }

// What one blow or shot does, as the fight reckons it. What depends on the enemy comes on top.
int Attack(int ownAttack, int health, const BuffContainer& buffs) {
    return int((1 + buffs.AttackAddRate()) * ownAttack) + buffs.AttackAddValue() + int(buffs.AttackHpRate() * health);
}

UnitValues ValuesOf(const WeaponConfig* weapon, int ownHealth, const std::vector<int>& attached,
                    const Configurator& tables, const BuffContainer& buffs) {
    UnitValues values;
    values.health = buffs.GetMaxHp(ownHealth);
    if (weapon) {
        const Fix flight = weapon->hit_fly_distance * buffs.HitFlyDistanceRate();
        values.attack = Attack(weapon->atk_0, values.health, buffs);
        values.damageType = weapon->damage_type;
        values.area = Shown(weapon->atk_radius_0 * buffs.AttackRadiusRate());
        values.flight = Shown(weapon->weapon_distance * buffs.WeaponDistanceRate());
        values.hitFly = Shown(Mathd::Max(flight, weapon->hit_fly_height));
    }
    for (const int buff : attached) {
        BuffWeaponAttr& further = values.attached.emplace_back(GetBuffWeaponAttr(tables, buff));
        if (further.count > 0) further.attack = Attack(further.attack, values.health, buffs);
    }
    return values;
}

std::string AttackChange(const UnitValues& now, const UnitValues& next) {
    if (next.weaponCount < 2) return Miscs::SetCompareFormat(now.attack, next.attack, true);
    return Miscs::SetComparePositiveFormat(fmt::format("{}×{}", now.attack, now.weaponCount),
                                           Volley(next.attack, next.weaponCount));
}

void AddChange(std::vector<AttributeText>& texts, std::string_view key, auto before, auto after,
               bool isGreaterBetter = true) {
    if (!Miscs::Approximately(float(before), float(after)))
        texts.push_back({key, Miscs::SetCompareFormat(before, after, isGreaterBetter)});
}

void AddAttackChange(std::vector<AttributeText>& texts, const UnitValues& now, const UnitValues& next) {
    if (now.attack != next.attack || now.weaponCount != next.weaponCount)
        texts.push_back({AttackKeyOf(next), AttackChange(now, next)});
}

std::string AttachedWeaponChange(BuffWeaponAttr now, BuffWeaponAttr next) {
    const std::string attack = Miscs::SetCompareFormat(now.attack, next.attack, true);
    return next.count < 2 ? attack : attack + "×" + Miscs::SetCompareFormat(now.count, next.count, true);
}

}  // namespace

UnitValues ValuesOf(const SoldierConfig& soldier, int soldierCount, const Configurator& tables,
                    const BuffContainer& buffs) {
    const WeaponConfig* weapon = tables.Get<WeaponConfig>().At(soldier.weapon_id);
    UnitValues values = ValuesOf(weapon, soldier.health, soldier.buffs, tables, buffs);
    values.weaponCount = soldier.is_close_weapon ? 1 : soldier.weapon_count + buffs.AddWeaponCount();
    values.interval = Shown(soldier.AttackDuration() / (1 + buffs.AttackSpeedAddRate()));
    values.range = Shown(soldier.atk_distance * buffs.AttackDistanceRate());
    values.speed = Shown(soldier.moving_speed);
    values.soldierCount = soldierCount;
    return values;
}

UnitValues ValuesOf(const BuildingWeaponConfig& weapon, const BuildingConfig& tower, const Configurator& tables,
                    const BuffContainer& buffs) {
    const WeaponConfig* shot = tables.Get<WeaponConfig>().Find(weapon.weapon_key);
    UnitValues values = ValuesOf(shot, tower.health_max, weapon.buffs, tables, buffs);
    if (!tower.property_config.attackable) values.health = UnitValues::Invulnerable;
    values.weaponCount = weapon.weapons_count + buffs.AddWeaponCount();
    values.interval = Shown(weapon.AttackInterval() / (1 + buffs.AttackSpeedAddRate()));
    values.range = Shown(weapon.atk_radius * buffs.AttackDistanceRate());
    return values;
}

std::string_view AttackKeyOf(const UnitValues& unit) {
    if (unit.damageType == DamageType::PATH) return "dmg_penetrate";
    return unit.area > 1 ? "dmg_area" : "dmg";
}

std::string Volley(int attack, int count) {
    return count < 2 ? std::to_string(attack) : fmt::format("{}×{}", attack, count);
}

std::string HealthText(const UnitValues& unit) {
    return unit.health >= UnitValues::Invulnerable ? "∞" : std::to_string(unit.health);
}

AttributeTexts DescribeUnit(const UnitValues& unit) {
    AttributeTexts texts;
    texts.own = {{"health", HealthText(unit)},
                 {AttackKeyOf(unit), Volley(unit.attack, unit.weaponCount)},
                 {"atk_rate", Miscs::NumberText(unit.interval)}};
    if (unit.soldierCount > 0) texts.own.push_back({"soldier_count", std::to_string(unit.soldierCount)});
    for (const BuffWeaponAttr weapon : unit.attached) {
        if (weapon.count > 0) texts.ofAttachedWeapons.push_back({"dmg_attached", Volley(weapon.attack, weapon.count)});
    }
    return texts;
}

AttributeTexts DescribeUpgrade(const UnitValues& now, const UnitValues& next) {
    AttributeTexts texts;
    const auto compare = [&](auto... change) { AddChange(texts.own, change...); };
    compare("health", now.health, next.health);
    AddAttackChange(texts.own, now, next);
    if (next.area > 1) compare("atk_radius", now.area, next.area);
    if (next.damageType == DamageType::PATH) compare("weapon_distance", now.flight, next.flight);
    compare("atk_rate", now.interval, next.interval, false);
    compare("atk_distance", now.range, next.range);
    compare("hit_fly", now.hitFly, next.hitFly);
    compare("soldier_count", now.soldierCount, next.soldierCount);

    for (size_t i = 0; i < std::min(now.attached.size(), next.attached.size()); ++i) {
        if (now.attached[i].count > 0 && now.attached[i] != next.attached[i])
            texts.ofAttachedWeapons.push_back(
                {"dmg_attached", AttachedWeaponChange(now.attached[i], next.attached[i])});
    }
    return texts;
}

std::vector<AttributeText> DescribeCard(const UnitValues& unit, const Localization& texts) {
    std::vector<AttributeText> lines = {{"health", HealthText(unit)},
                                        {AttackKeyOf(unit), Volley(unit.attack, unit.weaponCount)}};
    const auto add = [&](std::string_view key, float value) { lines.push_back({key, Miscs::NumberText(value)}); };
    if (unit.area > 1) add("atk_radius", unit.area);
    if (unit.damageType == DamageType::PATH) add("weapon_distance", unit.flight);
    add("atk_rate", unit.interval);
    lines.back().text += texts.GetLocalizedStr("basic_second_abbr");
    add("atk_distance", unit.range);
    if (unit.soldierCount > 0) add("moving_speed", unit.speed);
    add("hit_fly", unit.hitFly);
    if (unit.soldierCount > 0) add("soldier_count", float(unit.soldierCount));
    if (unit.towerCount > 0) add("building_count", float(unit.towerCount));
    return lines;
}

std::vector<AttributeText> DescribeCardUpgrade(const UnitValues& now, const UnitValues& next) {
    std::vector<AttributeText> lines;
    const auto compare = [&](auto... change) { AddChange(lines, change...); };
    compare("health", now.health, next.health);
    AddAttackChange(lines, now, next);
    if (next.area > 1) compare("atk_radius", now.area, next.area);
    compare("atk_rate", now.interval, next.interval, false);
    compare("atk_distance", now.range, next.range);
    compare("moving_speed", now.speed, next.speed);
    compare("soldier_count", now.soldierCount, next.soldierCount);
    compare("building_count", now.towerCount, next.towerCount);
    if (next.damageType == DamageType::PATH) compare("weapon_distance", now.flight, next.flight);
    compare("hit_fly", now.hitFly, next.hitFly);
    return lines;
}
