#pragma once

#include "sim/ecs/base/weapon_hits.h"

// What a weapon's hits are worth in one tick: its row, what was given at its launch, its firer's buffs, and luck that
// follows from the place and the time.
struct WeaponAttack {
    Entity entity;
    const WeaponDataComponent& weapon;
    const WeaponSourceComponent& source;
    Fix now;
    int enemyCount = 0;

    // Files the row's first and second hit at that point, against the side that the row names.
    void RecordWeaponAttack(Vector3d position, WeaponHits& hits) const;

private:
    WeaponAttackElement Hit(int atk, Fix radius, Vector3d position) const;
    int Damage(int atk, bool isCrit, int seed) const;
    Fix DamageRate() const;
    bool IsCrit(int seed) const;
    int Flags(bool isCrit, int seed) const;
};
