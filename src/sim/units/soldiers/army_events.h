#pragma once

#include <string>
#include <string_view>

#include "engine/event/event_bus.h"
#include "sim/math/vectord.h"

// ON_BATTLE_GROUP_MODIFIED and both LEVEL_CHANGED events are also raised as cues.

struct ON_BATTLE_GROUP_MODIFIED : EventWithout {};  // A group or a kind of tower was added.
struct ON_SOLDIER_GROUP_LEVEL_CHANGED : EventWithout {};

struct DefenceTowerLevelChangedArg {
    std::string_view key;
};
struct ON_DEFENCE_TOWER_LEVEL_CHANGED : EventWith<DefenceTowerLevelChangedArg> {};

// The local player has a new kind of tower.
struct OnUnlockDefenceTowerArg {
    std::string_view key;
};
struct ON_UNLOCK_DEFENCE_TOWER : EventWith<OnUnlockDefenceTowerArg> {};

// The local player has added or upgraded a group of soldiers or a kind of tower. For analytics.
struct TrainingArg {
    std::string train_type, key;
    RECORD(TrainingArg, train_type, key)
};
struct ON_TRAINING : EventWith<TrainingArg> {};

struct BuffTrainingArg {
    std::string train_type, key, related_key;
    RECORD(BuffTrainingArg, train_type, key, related_key)
};
struct ON_BUFF_TRAINING : EventWith<BuffTrainingArg> {};

// The events below are only raised as cues.

// A unit of the local player speaks.
struct RoleDubbingArg {
    std::string_view key;
    Vector3d position;
};
struct PLAY_SOLDIER_DUBBING : EventWith<RoleDubbingArg> {};
struct PLAY_BUILDING_DUBBING : EventWith<RoleDubbingArg> {};

// Alerts are off while the first army of a predefined map is created.
struct EnableAlertViewArg {
    bool enabled = true;
};
struct ENABLE_ALERT_VIEW : EventWith<EnableAlertViewArg> {};
