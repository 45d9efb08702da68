#pragma once

#include "sim/ecs/base/weapon_hits.h"

// The damage of a weapon in one tick, from its row, its launch and its firer's buffs.
struct WeaponAttack {
    Entity entity;
    const WeaponDataComponent& weapon;
    const WeaponSourceComponent& source;
    Fix now;
    int enemyCount = 0;

    // Adds the row's hits (at most two) at `position`, against the side that the row names.
    void RecordWeaponAttack(Vector3d position, WeaponHits& hits) const;

private:
    WeaponAttackElement Hit(int atk, Fix radius, Vector3d position) const;
    int Damage(int atk, bool isCrit, int seed) const;
    Fix DamageRate() const;
    bool IsCrit(int seed) const;
    int Flags(bool isCrit, int seed) const;
};
