#include "sim/units/soldiers/fight_unit_constraints.h"

#include "sim/data/tables/configurator.h"

namespace {

int ConstraintOfWeapon(const WeaponConfig* weapon) {
    using namespace InGameBuffConstraint;
    if (!weapon) return 0;
    int flags = weapon->damage_type == DamageType::PATH ? PENETRATION_WEAPON : DROP_POINT_WEAPON;
    if (weapon->atk_radius_0 < 2) flags |= SINGLE_TARGET_WEAPON;
    if (weapon->motion_type != MotionType::CIRCLE && weapon->motion_type != MotionType::UP_DOWN) flags |= FLYING_WEAPON;
    return flags;
}

}  // namespace

FightUnitConstraintInfo ConstraintOf(const DefenceTowerDao& tower, const Configurator& tables) {
    using namespace InGameBuffConstraint;
    int flags = InGameBuffConstraint::BUILDING | REMOTE_UNIT;
    if (const BuildingWeaponConfig* first = tables.Get<BuildingWeaponConfig>().Find(KeyAtLevel(tower.key, 0)))
        flags |= ConstraintOfWeapon(tables.Get<WeaponConfig>().Find(first->weapon_key));
    return {tower.key, tower.config->tag_1, tower.config->tag_2, flags};
}

FightUnitConstraintInfo ConstraintOf(SoldierGroupDao& group, int addCount, const Configurator& tables) {
    using namespace InGameBuffConstraint;
    group.hasCountedTwo |= group.CountAtLevel() + addCount > 1;
    int flags = SOLDIER | (group.hasCountedTwo ? COUNT_MINIMUM_TWO : 0);
    if (const SoldierConfig* first = tables.Get<SoldierConfig>().Find(KeyAtLevel(group.Key(), 0))) {
        flags |= first->is_close_weapon ? CLOSE_UNIT : REMOTE_UNIT;
        flags |= ConstraintOfWeapon(tables.Get<WeaponConfig>().At(first->weapon_id));
    }
    return {group.Key(), group.config->tag_1, group.config->tag_2, flags};
}
