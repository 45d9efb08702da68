#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/base/weapon_components.h"

// Launches weapons, moves them and files their hits.
class WeaponMotionSystem : public FixedUpdateSystemBase {
public:
    explicit WeaponMotionSystem(Scope&) {}

    void AddWeaponById(int /*weaponId*/, const AddWeaponInfo&) {}

    void OnFixedUpdate(Fix, Fix) override {}
};
