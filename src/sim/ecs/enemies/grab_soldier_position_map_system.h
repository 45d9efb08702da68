#pragma once

#include "engine/ecs/query.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/base/soldier_components.h"
#include "sim/ecs/enemies/attack_targets.h"

class GrabSoldierPositionMapSystem : public FixedUpdateSystemBase {
public:
    explicit GrabSoldierPositionMapSystem(Scope& match);

    // The soldiers who were alive at the last OnFixedUpdate, with their positions at that time.
    const AttackTargets& Soldiers() const { return _targets; }

    void OnFixedUpdate(Fix now, Fix deltaTime) override;

private:
    Query<const SoldierComponentData, const FixedPosition> _soldiers;
    AttackTargets _targets;
};
