#pragma once

#include "engine/ecs/query.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/buffs/soldier_buff_helper.h"

// A soldier with a hold-still buff gains a stack of another buff in each period that it stands, and loses them all with
// its first step.
class HoldStillBuffSyncSystem : public FixedUpdateSystemBase {
public:
    explicit HoldStillBuffSyncSystem(Scope& match);

    void OnFixedUpdate(Fix now, Fix deltaTime) override;

private:
    void GrowStacks(SoldierComponentData& soldier, GameBuffComponent& buffs, Fix now);
    void ClearStacks(SoldierComponentData& soldier, GameBuffComponent& buffs, Fix now);

    SoldierBuffHelper& _helper;
    Query<SoldierComponentData, GameBuffComponent, LastPositionComponent, const FixedPosition> _soldiers;
};
