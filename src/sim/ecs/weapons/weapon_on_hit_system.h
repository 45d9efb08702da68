#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/base/weapon_components.h"

class EnemyHurtSystem;
class WeaponMotionSystem;
class World;
struct WeaponHits;

// Counts the ticks in which each weapon has hit enemies. A buff can make a weapon explode at its first hit.
class WeaponOnHitSystem : public FixedUpdateSystemBase {
public:
    explicit WeaponOnHitSystem(Scope& match);

    void OnFixedUpdate(Fix now, Fix deltaTime) override;
    void AfterAllUpdate() override;

private:
    void Explode(Entity entity, WeaponDataComponent& weapon);

    World& _world;
    WeaponHits& _hits;
    EnemyHurtSystem& _hurt;
    WeaponMotionSystem& _motion;
    int _boomWeaponId;
};
