#pragma once

#include "sim/data/rows/unit_rows.h"
#include "sim/ecs/base/buff_set.h"
#include "sim/ecs/base/soldier_components.h"
#include "sim/ecs/base/weapon_components.h"

// Rotates the direction of an attack's effect by the angles in the soldier's row.
inline Vector3d TurnEffect(const SoldierConfig& soldier, Vector3d facing) {
    if (soldier.attack_pivot_euler_x == 0 && soldier.attack_pivot_euler_y == 0) return facing;
    const Vector3d right = Vector3d::Cross(Vector3d::Up, facing).Normalized();
    const Vector3d lowered = Vector3d::RotateAround(facing, right, soldier.attack_pivot_euler_x * Mathd::Deg2Rad);
    return Vector3d::RotateAround(lowered, Vector3d::Up, soldier.attack_pivot_euler_y * Mathd::Deg2Rad);
}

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
