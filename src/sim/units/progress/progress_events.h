#pragma once

#include <cstdint>
#include <vector>

#include "engine/event/event_bus.h"
#include "sim/core/resource_pair.h"
#include "sim/math/vectord.h"

// The fee for the next level of the local player's army. Costs are negative.
struct GrabSoldierUpgradeCostArg {
    std::vector<ResourceKeyPair> resList, proList;  // `resList` is paid once, `proList` per day.

    ResourceCost ToCost() const { return {resList, proList}; }
};
struct GRAB_SOLDIER_UPGRADE_COST : EventWith<GrabSoldierUpgradeCostArg> {};

// Whether a player has left the match or has been silent for too long.
struct HasPlayerLeftArg {
    int64_t playerId = 0;
    bool result = false;
};
struct HAS_PLAYER_LEFT : EventWith<HasPlayerLeftArg> {};

// The events below are cues about the local player's progress.

// The local player has made a discovery. The match and the screen both receive this event.
struct OnUnlockLabItemArg {
    int id = 0;  // The id of the discovery in its table.
};
struct ON_UNLOCK_LAB_ITEM : EventWith<OnUnlockLabItemArg> {};

struct ON_EXP_CHANGE : EventWithout {};              // Also raised by a new level.
struct SHOW_LAB_LEVEL_UP_CONTENT : EventWithout {};  // The requested choices are available.
struct LAB_LEVEL_UP_FINISH : EventWithout {};
struct SHOW_SOLDIER_LEVEL_UP_CONTENT : EventWithout {};
struct ON_TRAIN_SOLDIER_PAID : EventWithout {};
struct SOLDIER_LEVEL_UP_FINISH : EventWithout {};

// An icon flies from the building that has earned experience.
struct ExpIconArg {
    ResourceKeyPair resourcePair;
    TileIndex index;
};
struct GENERATE_EXP_ICON_ON_BUILDING : EventWith<ExpIconArg> {};

struct TaskLine {
    bool visible = false;
    int taskId = -1;  // -1 before the first task.
    int count = 0;    // The progress towards complete_count.
    bool complete = false;

    bool operator==(const TaskLine&) const = default;
};
struct ON_TASK_LINE_CHANGE : EventWith<TaskLine> {};
