#include "view/texts/unit_attributes.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/text/numbers.h"
#include "engine/text/unicode.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"
#include "sim/ecs/base/ecs_consts.h"
#include "sim/ecs/soldiers/soldier_attack_system.h"
#include "sim/match/match_view.h"
#include "sim/units/soldiers/bonds.h"
#include "sim/units/soldiers/soldier_controller.h"
#include "sim/units/soldiers/soldier_model.h"
#include "sim/units/towers/weapons_launcher.h"
#include "view/texts/value_texts.h"

namespace {

float Shown(Fix value) { return std::round(float(value) * 10) / 10; }

// AttackRate and AttackSpeedRate leave out buffs that depend on enemies or on the unit's current health.
Fix AttackRate(const BuffContainer& buffs, UnitCounts counts) {
    using enum GameBuffType;
    return 1 + buffs.AttackAddRate() + buffs.GetRateByCount(ATK_BY_UNIT_COUNT, counts.own) +
           buffs.GetRateByCount(ATK_BY_ALL_UNIT_COUNT, counts.all) +
           buffs.GetRateByCount(ATK_BY_SAME_TAG_COUNT, counts.sameBond) +
           buffs.GetRateIfCountLessThan(ATK_RATE_IF_TAG_LESS_EQUAL, counts.sameBond);
}
Fix AttackSpeedRate(const BuffContainer& buffs, UnitCounts counts) {
    return 1 + buffs.AttackSpeedAddRate() + buffs.AtkSpeedByUnitCount(counts.own) +
           buffs.AtkSpeedByAllUnitCount(counts.all);
}

UnitValues ValuesOf(const WeaponConfig* weapon, int ownHealth, const std::vector<int>& attached,
                    const Configurator& tables, const BuffContainer& buffs, UnitCounts counts) {
    UnitValues values;
    values.health = buffs.GetMaxHp(ownHealth);
    values.attackBoons = {AttackRate(buffs, counts),
                          buffs.AttackAddValue() + int(buffs.AttackHpRate() * values.health)};
    if (weapon) {
        const Fix flight = weapon->hit_fly_distance * buffs.HitFlyDistanceRate();
        values.attack = values.attackBoons.On(weapon->atk_0);
        values.damageType = weapon->damage_type;
        values.area = Shown(weapon->atk_radius_0 * buffs.AttackRadiusRate());
        values.flight = Shown(weapon->weapon_distance * buffs.WeaponDistanceRate());
        values.hitFly = Shown(Mathd::Max(flight, weapon->hit_fly_height));
    }
    for (const int buff : attached) {
        BuffWeaponAttr& further = values.attached.emplace_back(GetBuffWeaponAttr(tables, buff));
        if (further.count > 0) further.attack = values.attackBoons.On(further.attack);
    }
    return values;
}

int AttackOfAllShots(const UnitValues& unit) {
    return unit.attack * unit.weaponCount + unit.extraAttack * unit.extraCount;
}

// Shows the total of all shots if the separate numbers do not fit a card's line.
std::string AttackChange(const UnitValues& now, const UnitValues& next) {
    constexpr size_t Room = 9;  // Characters.
    const std::string before = AttackOf(now), after = AttackOf(next);
    if ((next.weaponCount < 2 && next.extraCount < 1) || ToUtf16(before + after).size() > Room)
        return Miscs::SetCompareFormat(AttackOfAllShots(now), AttackOfAllShots(next), true);
    return Miscs::SetComparePositiveFormat(before, after);
}

void AddChange(std::vector<AttributeText>& texts, std::string_view key, auto before, auto after,
               bool isGreaterBetter = true) {
    if (!Miscs::Approximately(float(before), float(after)))
        texts.push_back({key, Miscs::SetCompareFormat(before, after, isGreaterBetter)});
}

void AddAttackChange(std::vector<AttributeText>& texts, const UnitValues& now, const UnitValues& next, bool hitsArea) {
    if (AttackOf(now) != AttackOf(next)) texts.push_back({AttackKeyOf(next, hitsArea), AttackChange(now, next)});
}

std::string AttachedWeaponChange(BuffWeaponAttr now, BuffWeaponAttr next) {
    const std::string attack = Miscs::SetCompareFormat(now.attack, next.attack, true);
    return next.count < 2 ? attack : attack + "×" + Miscs::SetCompareFormat(now.count, next.count, true);
}

}  // namespace

UnitCounts CountsFor(const MatchView& match, const SoldierGroupDao& group) {
    return {int(match.Read<SoldierModel>().GetSoldierListByGroupId(group.groupId).size()),
            match.Read<SoldierController>().GetAllFightUnitCount(group.playerId),
            match.Read<Bonds>().GetSameTagCount(group)};
}

UnitCounts CountsFor(const MatchView& match, std::string_view tower, int64_t ownerId) {
    const auto& army = match.Read<SoldierController>();
    return {army.GetDefenceTowerUnitCount(tower, ownerId), army.GetAllFightUnitCount(ownerId),
            army.GetDefenceTowerSameTagCount(tower, ownerId)};
}

UnitValues ValuesOf(const SoldierConfig& soldier, int soldierCount, const Configurator& tables,
                    const BuffContainer& buffs, UnitCounts counts) {
    const WeaponConfig* weapon = tables.Get<WeaponConfig>().At(soldier.weapon_id);
    UnitValues values = ValuesOf(weapon, soldier.health, soldier.buffs, tables, buffs, counts);
    if (weapon && !soldier.is_close_weapon) {
        const auto* weaker = tables.Get<GameBuffConfig>().At(ECSConsts::WeaponAttack50PercentBuffId);
        values.weaponCount = soldier.weapon_count;
        values.extraCount = buffs.AddWeaponCount();
        AttackBoons boons = values.attackBoons;
        if (weaker) boons.rate += weaker->Number(1);
        values.extraAttack = boons.On(weapon->atk_0);
    }
    constexpr Fix UsualDistance = 2;  // From a soldier to the enemy that he strikes, in a fight with a crowd.
    values.interval =
        Shown(SoldierAttackSystem::TimeBetweenAttacks(soldier, AttackSpeedRate(buffs, counts), UsualDistance));
    values.range = Shown(soldier.atk_distance * buffs.AttackDistanceRate());
    values.speed = Shown(soldier.moving_speed);
    values.soldierCount = soldierCount;
    return values;
}

UnitValues ValuesOf(const BuildingWeaponConfig& weapon, const BuildingConfig& tower, const Configurator& tables,
                    const BuffContainer& buffs, UnitCounts counts) {
    const WeaponConfig* shot = tables.Get<WeaponConfig>().Find(weapon.weapon_key);
    UnitValues values = ValuesOf(shot, tower.health_max, weapon.buffs, tables, buffs, counts);
    if (!tower.property_config.attackable) values.health = UnitValues::Invulnerable;
    values.weaponCount = weapon.weapons_count + buffs.AddWeaponCount();
    if (!weapon.destroy_self_when_attack)
        values.interval = Shown(WeaponsLauncher::TimeBetweenAttacks(weapon, AttackSpeedRate(buffs, counts)));
    values.range = Shown(weapon.atk_radius * buffs.AttackDistanceRate());
    return values;
}

std::string_view AttackKeyOf(const UnitValues& unit, bool hitsArea) {
    if (unit.damageType == DamageType::PATH) return "dmg_penetrate";
    return hitsArea ? "dmg_area" : "dmg";
}

std::string Volley(int attack, int count) {
    return count < 2 ? std::to_string(attack) : fmt::format("{}×{}", attack, count);
}

std::string AttackOf(const UnitValues& unit) {
    const std::string own = Volley(unit.attack, unit.weaponCount);
    return unit.extraCount < 1 ? own : own + '+' + Volley(unit.extraAttack, unit.extraCount);
}

std::string HealthText(const UnitValues& unit) {
    return unit.health >= UnitValues::Invulnerable ? "∞" : std::to_string(unit.health);
}

AttributeTexts DescribeUnit(const UnitValues& unit) {
    AttributeTexts texts;
    texts.own = {{"health", HealthText(unit)}, {AttackKeyOf(unit, unit.area > 1), AttackOf(unit)}};
    if (unit.interval > 0) texts.own.push_back({"atk_rate", Miscs::NumberText(unit.interval)});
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
    AddAttackChange(texts.own, now, next, next.area > 1);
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
    const bool hitsArea = unit.area >= 1;
    std::vector<AttributeText> lines = {{"health", HealthText(unit)}, {AttackKeyOf(unit, hitsArea), AttackOf(unit)}};
    const auto add = [&](std::string_view key, float value) { lines.push_back({key, Miscs::NumberText(value)}); };
    if (hitsArea) add("atk_radius", unit.area);
    if (unit.damageType == DamageType::PATH) add("weapon_distance", unit.flight);
    if (unit.interval > 0) {
        add("atk_rate", unit.interval);
        lines.back().text += texts.GetLocalizedStr("basic_second_abbr");
    }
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
    AddAttackChange(lines, now, next, next.area >= 1);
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
