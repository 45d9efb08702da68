/*
 * Keeps buff changes in a queue between the events that report them and the fixed update that
 * applies them.
 */
#pragma once

#include <deque>

#include "engine/ecs/query.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/buffs/soldier_buff_helper.h"

struct ECSBuffChangeInfo {
    // A copy, since the change can wait for several ticks before Apply uses it.
    GameBuffBase Buff;
    bool IsAdd = false;
    RECORD(ECSBuffChangeInfo, Buff, IsAdd)
};

// Adds new buffs to the existing soldiers and removes ended ones, one buff per tick.
class GameBuffSyncSystem : public FixedUpdateSystemBase {
public:
    explicit GameBuffSyncSystem(Scope& match);

    void OnFixedUpdate(Fix now, Fix deltaTime) override;
    void AddToHash(StateHash& hash) const override;

private:
    void AddBuffChangeInfo(const GameBuffBase& buff, bool isAdd);
    void Apply(const ECSBuffChangeInfo& change, Fix now);

    SoldierBuffHelper& _helper;
    Query<SoldierComponentData, GameBuffComponent> _soldiers;
    Query<GameBuffComponent, SoldierHurtComponentData, WalkComponentData> _upkeep;
    // Oldest first, so that an addition and a later removal keep their order.
    std::deque<ECSBuffChangeInfo> _buffChangeQueue;
};
