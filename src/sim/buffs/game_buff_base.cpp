#include "sim/buffs/game_buff_base.h"

#include "sim/data/rows/unit_rows.h"
#include "sim/data/tables/configurator.h"

bool GameBuffBase::IsBuffForTarget(const FightUnit& unit) const {
    if (!IsForFightUnit(Type()) || Target.empty()) return false;
    if (unit.key.empty() || (unit.playerId != 0 && unit.playerId != PlayerId)) return false;
    return Target == "all" || Target == unit.key || unit.HaveBondTag(Target);
}

BuffWeaponAttr GetBuffWeaponAttr(const Configurator& tables, int buffId) {
    const GameBuffConfig* buff = tables.Get<GameBuffConfig>().At(buffId);
    if (!buff || BuffFieldsOf(buff->type).size() < 2 || BuffFieldsOf(buff->type)[1] != BuffField::Weapon) return {};
    const bool isCounted =
        buff->type == GameBuffType::SPLIT_NEW_WEAPON || buff->type == GameBuffType::NEW_WEAPON_WHEN_HIT;
    const int count = isCounted ? buff->Integer(2) : 1;
    const WeaponConfig* weapon = tables.Get<WeaponConfig>().At(buff->Integer(1));
    return weapon && count > 0 ? BuffWeaponAttr{weapon->atk_0, count} : BuffWeaponAttr{};
}
