#pragma once

#include "engine/ecs/entity.h"
#include "engine/job/parallel_list.h"
#include "engine/job/parallel_set.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/math/vectord.h"

// A soldier's weapon has hit an enemy.
struct SoldierHitEnemyInfo {
    Entity Soldier;
    Vector3d Position;   // Of the enemy.
    int Generation = 0;  // Of the weapon.
    bool Crit = false;
    int Damage = 0;
};

// Lets hits, fire and poison hurt the enemies, and pays for the dead.
class EnemyHurtSystem : public FixedUpdateSystemBase {
public:
    explicit EnemyHurtSystem(Scope&) {}

    void OnFixedUpdate(Fix, Fix) override {}

    // All hits of the last pass, and those on enemies that died in it. SoldierRewards empties both.
    ParallelList<SoldierHitEnemyInfo> SoldierHitEnemyList, SoldierKillEnemyList;

    // A weapon hurts each enemy once. When it has arrived, nobody needs to know any more whom it hit.
    void ForgetTargetsOf(Entity /*weapon*/) {}

    // The weapons that hit somebody in the last pass. WeaponOnHitSystem empties it.
    ParallelSet<Entity> WeaponHitSet;
};
