#include "view/texts/soldier_descriptions.h"

#include <fmt/format.h>

#include "engine/text/numbers.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"
#include "sim/data/text_colors.h"
#include "view/texts/value_texts.h"

namespace {

using Miscs::SetEmphasizeColor;

std::string ChargeLine(const Localization& texts, const UnitValues& unit, bool hitsPath, const std::string& damage) {
    return texts.Translate("每次攻击向驻扎位置{0}米范围内的敌人冲刺，对{1}的敌人造成{2}点伤害",
                           {SetEmphasizeColor(Miscs::NumberText(unit.range)),
                            texts.Translate(hitsPath ? "冲刺路径上" : "目标位置"), damage});
}

std::string ShotLine(const Localization& texts, const UnitValues& unit, bool isContinuous, bool hitsPath,
                     const std::string& radius, const std::string& damage) {
    const char* several = isContinuous ? "连续发射" : "瞬间发射";
    const int count = unit.weaponCount + unit.extraCount;
    return texts.Translate("每次攻击会{0}{1}枚弹矢，{2}{3}米范围内的敌人造成{4}点伤害。",
                           {texts.Translate(count > 1 ? several : "发射"), SetEmphasizeColor(count),
                            texts.Translate(hitsPath ? "对路径上" : "对落点"), radius, damage});
}

}  // namespace

SoldierDescriptions::SoldierDescriptions(const Scope& app) : SoldierDescriptions(app, app.Need<Configurator>()) {}

SoldierDescriptions::SoldierDescriptions(const Scope& app, const Configurator& tablesOfPlayer, BuffContainer helping,
                                         UnitCounts counts)
    : _texts(app.Need<Localization>()),
      _tables(tablesOfPlayer),
      _buffs(app, tablesOfPlayer),
      _helping(std::move(helping)),
      _counts(counts) {}

std::string SoldierDescriptions::GetSoldierDescription(const SoldierConfig& soldier, std::string_view prefix) const {
    std::string lines = GroupAndAttack(soldier, prefix, nullptr);
    const AttackBoons boons = ValuesOf(soldier, 0, _tables, _helping, _counts).attackBoons;
    for (const int id : soldier.buffs) lines += '\n' + _buffs.GetGameBuffDescriptionById(id, {.Attack = boons});
    return lines;
}

std::string SoldierDescriptions::GetSoldierUpgradeDescription(const SoldierConfig& soldier,
                                                              std::string_view prefix) const {
    const int level = soldier.key.empty() ? 0 : soldier.key.back() - '0';
    const SoldierConfig* below = _tables.Get<SoldierConfig>().Find(fmt::format("{}_lv{}", prefix, level - 1));
    return level > 1 && below ? GroupAndAttack(soldier, prefix, below) : GetSoldierDescription(soldier, prefix);
}

std::string SoldierDescriptions::GroupAndAttack(const SoldierConfig& soldier, std::string_view prefix,
                                                const SoldierConfig* below) const {
    const std::string group = _texts.GetLocalizedStr(fmt::format("soldier_description_{}", prefix));
    const auto& weapons = _tables.Get<WeaponConfig>();
    if (!weapons.At(soldier.weapon_id) || (below && !weapons.At(below->weapon_id))) return group;
    const UnitValues unit = ValuesOf(soldier, 0, _tables, _helping, _counts);
    const UnitValues before = below ? ValuesOf(*below, 0, _tables, _helping, _counts) : unit;

    // Without a level below, `before` equals `unit`, so each number is shown only once.
    std::string damage = Miscs::SetCompareFormat(before.attack, unit.attack, true);
    if (unit.extraCount > 0) damage += " / " + Miscs::SetCompareFormat(before.extraAttack, unit.extraAttack, true);
    const std::string radius = Miscs::SetCompareFormat(before.area, unit.area, true);
    const bool hitsPath = unit.damageType != DamageType::DropPoint;
    if (soldier.is_close_weapon) return group + '\n' + ChargeLine(_texts, unit, hitsPath, SetEmphasizeColor(damage));
    return group + '\n' +
           ShotLine(_texts, unit, soldier.shoot_type == ShootType::Continuous, hitsPath, SetEmphasizeColor(radius),
                    below ? SetEmphasizeColor(damage) : damage);
}
