#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/base/soldier_components.h"

// Lets soldiers rush at a point and back.
class PeopleRushSystem : public FixedUpdateSystemBase {
public:
    explicit PeopleRushSystem(Scope&) {}

    // The next tick's pass carries it out. Ignored during a rush.
    static void StartRushHelper(RushComponentData& rusher, Vector3d target, Fix forwardTime, Fix stayingTime,
                                Fix backwardSpeed) {
        if (rusher.Rushing) return;
        rusher.StartRush = true;
        rusher.RushingTarget = target;
        rusher.RushingForwardTime = forwardTime;
        rusher.StayingTime = stayingTime;
        rusher.RushingBackwardSpeed = backwardSpeed;
        rusher.ControlPos = rusher.BackPos = RushComponentData::Nowhere;
    }

    void OnFixedUpdate(Fix, Fix) override {}
};
