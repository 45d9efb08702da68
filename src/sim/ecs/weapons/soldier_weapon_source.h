#pragma once

#include "sim/data/rows/unit_rows.h"
#include "sim/ecs/base/buff_set.h"
#include "sim/ecs/base/soldier_components.h"
#include "sim/ecs/base/weapon_components.h"

// A soldier as the weapons know him that he fires now.
inline WeaponSourceComponent SoldierWeaponSource(Entity entity, const SoldierComponentData& soldier,
                                                 const SoldierCardComponentData& counts, const BuffSet& buffs) {
    return {.PlayerId = soldier.PlayerId,
            .FromEntity = entity,
            .CurrentHealth = soldier.Health,
            .MaxHealth = buffs.GetMaxHp(soldier.Config->health),
            .CurrentGroupUnitCount = counts.CurrentGroupUnitCount,
            .AllUnitCount = counts.AllUnitCount,
            .SameTagCount = counts.SameTagCount,
            .NearbyEnemyCount = counts.NearbyEnemyCount};
}
