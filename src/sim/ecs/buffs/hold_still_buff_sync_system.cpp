/*
 * Compares each soldier's position with the one stored in the last pass. While it is unchanged,
 * GrowStacks adds a stack after each waiting time; a movement makes ClearStacks take them all
 * away. SoldierBuffHelper does the adding and removing, which keeps the soldier's buff set and
 * health in step.
 */
#include "sim/ecs/buffs/hold_still_buff_sync_system.h"

#include <utility>

#include "engine/base/scope.h"

HoldStillBuffSyncSystem::HoldStillBuffSyncSystem(Scope& match)
    : _helper(match.Need<SoldierBuffHelper>()), _soldiers(match.Need<World>()) {}

void HoldStillBuffSyncSystem::OnFixedUpdate(Fix now, Fix) {
    _soldiers.ForEach([&](SoldierComponentData& soldier, GameBuffComponent& buffs, LastPositionComponent& last,
                          const FixedPosition& place) {
        if (std::exchange(last.Value, place.Position) == place.Position) {
            GrowStacks(soldier, buffs, now);
        } else {
            ClearStacks(soldier, buffs, now);
        }
    });
}

void HoldStillBuffSyncSystem::GrowStacks(SoldierComponentData& soldier, GameBuffComponent& buffs, Fix now) {
    for (HoldStillBuffElement& holdStill : buffs.HoldStill) {
        const GameBuffConfig& row = _helper.RowOf(soldier, holdStill);
        // With Number(1) = 2 and a last move at 10, stacks come at 12, 14 and so on, until there
        // are Integer(3).
        if (holdStill.LastHoldStillTime + row.Number(1) > now) continue;
        // If this buff has all its stacks, the buffs after it in the list are skipped, too.
        if (holdStill.CurrentBuffCount >= row.Integer(3)) return;
        _helper.AddStack(soldier, buffs, holdStill);
        holdStill.LastHoldStillTime = now;
    }
}

void HoldStillBuffSyncSystem::ClearStacks(SoldierComponentData& soldier, GameBuffComponent& buffs, Fix now) {
    for (HoldStillBuffElement& holdStill : buffs.HoldStill) {
        _helper.RemoveStacks(soldier, buffs, holdStill);
        // Set in each moving tick, so the wait counts from the last movement.
        holdStill.LastHoldStillTime = now;
    }
}
