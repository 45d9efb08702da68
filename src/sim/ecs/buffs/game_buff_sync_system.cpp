/*
 * Passes buff changes on to the soldiers that already exist. Buff events only fill a queue;
 * OnFixedUpdate takes the oldest change from it and applies it through SoldierBuffHelper to each
 * soldier that it targets. The same update then refreshes the values that depend on buffs, after
 * the change, so that a new walking speed counts in that tick.
 */
#include "sim/ecs/buffs/game_buff_sync_system.h"

#include <utility>

#include "engine/base/scope.h"
#include "sim/buffs/buff_events.h"
#include "sim/core/state_hash.h"

GameBuffSyncSystem::GameBuffSyncSystem(Scope& match)
    : _helper(match.Need<SoldierBuffHelper>()), _soldiers(match.Need<World>()), _upkeep(match.Need<World>()) {
    auto& events = match.Need<EventBus>();
    events.Listen<ON_GAME_BUFF_ADDED>(*this, [this](const GameBuffBase& buff) { AddBuffChangeInfo(buff, true); });
    events.Listen<ON_GAME_BUFF_REMOVED>(*this, [this](const GameBuffBase& buff) { AddBuffChangeInfo(buff, false); });
}

void GameBuffSyncSystem::AddBuffChangeInfo(const GameBuffBase& buff, bool isAdd) {
    if (IsForSoldierEntities(buff)) _buffChangeQueue.push_back({buff, isAdd});
}

void GameBuffSyncSystem::OnFixedUpdate(Fix now, Fix) {
    if (!_buffChangeQueue.empty()) {
        const ECSBuffChangeInfo change = std::move(_buffChangeQueue.front());
        _buffChangeQueue.pop_front();
        Apply(change, now);
    }
    _upkeep.ForEach([now](GameBuffComponent& buffs, SoldierHurtComponentData& hurt, WalkComponentData& walk) {
        // Clears the flag as it reads it, so one hurt restarts the recovery window once and not in
        // every later tick.
        if (std::exchange(hurt.Hurt, false)) {
            ForEachBuffOf(buffs, GameBuffType::HP_RECOVER_SPEED_WHEN_HURT,
                          [now](SoldierBuffElement& element, const GameBuffConfig&) { element.UpdateTime = now; });
        }
        walk.MovingSpeedRate = buffs.Buffs->MovingSpeedRate();
    });
}

void GameBuffSyncSystem::Apply(const ECSBuffChangeInfo& change, Fix now) {
    _soldiers.ForEach([&](SoldierComponentData& soldier, GameBuffComponent& buffs) {
        if (!change.Buff.IsBuffForTarget(FightUnitOf(soldier))) return;
        if (change.IsAdd) {
            _helper.SoldierAddGameBuff(soldier, buffs, change.Buff, now);
        } else {
            _helper.SoldierRemoveGameBuff(soldier, buffs, change.Buff);
        }
    });
}

// Changes that still wait will alter soldiers in later ticks, so they belong to the state.
void GameBuffSyncSystem::AddToHash(StateHash& hash) const { hash.Shared("buffChangeQueue", _buffChangeQueue); }
