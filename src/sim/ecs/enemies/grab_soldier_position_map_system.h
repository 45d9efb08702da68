#pragma once

#include "engine/ecs/query.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/base/soldier_components.h"
#include "sim/ecs/enemies/attack_targets.h"

// Files the living soldiers where enemies look for them.
class GrabSoldierPositionMapSystem : public FixedUpdateSystemBase {
public:
    explicit GrabSoldierPositionMapSystem(Scope& match);

    // As they stood when the tick's passes began.
    const AttackTargets& Soldiers() const { return _targets; }

    void OnFixedUpdate(Fix now, Fix deltaTime) override;

private:
    Query<const SoldierComponentData, const FixedPosition> _soldiers;
    AttackTargets _targets;
};
