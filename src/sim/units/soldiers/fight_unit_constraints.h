#pragma once

#include "sim/data/rows/tableless_rows.h"
#include "sim/units/soldiers/army_records.h"

class Configurator;

// What a unit can be, and a buff card can ask of it. The flags add up.
namespace InGameBuffConstraint {
inline constexpr int PENETRATION_WEAPON = 1, SINGLE_TARGET_WEAPON = 2, BUILDING = 4, SOLDIER = 8, CLOSE_UNIT = 16,
                     REMOTE_UNIT = 32, COUNT_MINIMUM_TWO = 64;
}

// By the unit's first level in its owner's tables. `addCount` is what buffs add to the group's size; a group that once
// counted two keeps that flag.
FightUnitConstraintInfo ConstraintOf(const DefenceTowerDao& tower, const Configurator& tables);
FightUnitConstraintInfo ConstraintOf(SoldierGroupDao& group, int addCount, const Configurator& tables);
