#pragma once

#include "sim/data/rows/tableless_rows.h"
#include "sim/units/soldiers/army_records.h"

class Configurator;

// Flags for the properties of a unit that a buff card can require.
namespace InGameBuffConstraint {
inline constexpr int PENETRATION_WEAPON = 1, SINGLE_TARGET_WEAPON = 2, BUILDING = 4, SOLDIER = 8, CLOSE_UNIT = 16,
                     REMOTE_UNIT = 32, COUNT_MINIMUM_TWO = 64, DROP_POINT_WEAPON = 128, FLYING_WEAPON = 256;
}

// Describes the unit for buff cards, with the weapon of its first level.
FightUnitConstraintInfo ConstraintOf(const DefenceTowerDao& tower, const Configurator& tables);
// `addCount` is the number of soldiers that buffs add.
FightUnitConstraintInfo ConstraintOf(SoldierGroupDao& group, int addCount, const Configurator& tables);
