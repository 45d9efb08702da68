#pragma once

#include "engine/ecs/query.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/buffs/soldier_buff_helper.h"

// A soldier with a hold-still buff gains stacks of another buff while he stands still.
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
