#pragma once

#include "sim/ecs/base/weapon_hits.h"

// Computes the damage of one weapon's hits in one tick.
struct WeaponAttack {
    Entity entity;
    const WeaponDataComponent& weapon;
    const WeaponSourceComponent& source;
    Fix now;
    int enemyCount = 0;

    // Adds the weapon's hits at `position` to `hits`, at most two.
    void RecordWeaponAttack(Vector3d position, WeaponHits& hits) const;

private:
    WeaponAttackElement Hit(int atk, Fix radius, Vector3d position) const;
    int Damage(int atk, bool isCrit, int seed) const;
    Fix DamageRate() const;
    bool IsCrit(int seed) const;
    int Flags(bool isCrit, int seed) const;
};
