#pragma once

#include "engine/ecs/query.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/base/soldier_components.h"

// Moves soldiers who strike at close range: straight to the target, a pause there, and back in a slight curve.
class PeopleRushSystem : public FixedUpdateSystemBase {
public:
    explicit PeopleRushSystem(Scope& match);

    // Asks for a rush. The next pass starts it, unless the soldier has died or received an order by then.
    static void StartRushHelper(RushComponentData& rusher, Vector3d target, Fix forwardTime, Fix stayingTime,
                                Fix backwardSpeed);

    void OnFixedUpdate(Fix now, Fix deltaTime) override;

private:
    Query<const SoldierComponentData, const WalkComponentData, RushComponentData, FixedPosition, UnitAnimation>
        _rushers;
};
