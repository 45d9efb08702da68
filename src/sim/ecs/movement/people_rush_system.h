#pragma once

#include "engine/ecs/query.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/base/soldier_components.h"

// Carries out the rush of a soldier who strikes: straight to the target, a pause there, and home in a slight curve.
class PeopleRushSystem : public FixedUpdateSystemBase {
public:
    explicit PeopleRushSystem(Scope& match);

    // The next tick's pass carries it out, unless he has died or been sent elsewhere by then. Ignored during a rush.
    static void StartRushHelper(RushComponentData& rusher, Vector3d target, Fix forwardTime, Fix stayingTime,
                                Fix backwardSpeed);

    void OnFixedUpdate(Fix now, Fix deltaTime) override;

private:
    Query<const SoldierComponentData, const WalkComponentData, RushComponentData, FixedPosition, UnitAnimation>
        _rushers;
};
