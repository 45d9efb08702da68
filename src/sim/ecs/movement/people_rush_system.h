#pragma once

#include "engine/ecs/query.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/base/soldier_components.h"

// Makes soldiers who strike at close range rush to their target and back.
class PeopleRushSystem : public FixedUpdateSystemBase {
public:
    explicit PeopleRushSystem(Scope& match);

    // Asks the next pass to start a rush. Soldiers who are dead, walking or already rushing don't start one.
    static void StartRushHelper(RushComponentData& rusher, Vector3d target, Fix forwardTime, Fix stayingTime,
                                Fix backwardSpeed);

    void OnFixedUpdate(Fix now, Fix deltaTime) override;

private:
    Query<const SoldierComponentData, const WalkComponentData, RushComponentData, FixedPosition, UnitAnimation>
        _rushers;
};
