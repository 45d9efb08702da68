#pragma once

#include <string>
#include <string_view>

#include "engine/event/event_bus.h"
#include "sim/math/vectord.h"

// Events of any player's units. The match hears of them at once, the screen by a cue of the same type. Keys are texts
// of rows.

struct ON_BATTLE_GROUP_MODIFIED : EventWithout {};  // There is a new group or kind of tower.
struct ON_SOLDIER_GROUP_LEVEL_CHANGED : EventWithout {};

struct DefenceTowerLevelChangedArg {
    std::string_view key;
};
struct ON_DEFENCE_TOWER_LEVEL_CHANGED : EventWith<DefenceTowerLevelChangedArg> {};

// The local player has got a kind of tower, however that came.
struct OnUnlockDefenceTowerArg {
    std::string_view key;
};
struct ON_UNLOCK_DEFENCE_TOWER : EventWith<OnUnlockDefenceTowerArg> {};

// What the local player did for his army, for the analytics.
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

// Cues.

// A unit of the local player says one of its lines.
struct RoleDubbingArg {
    std::string_view key;
    Vector3d position;
};
struct PLAY_SOLDIER_DUBBING : EventWith<RoleDubbingArg> {};
struct PLAY_BUILDING_DUBBING : EventWith<RoleDubbingArg> {};

// Alerts are off while the army that a map begins with is raised.
struct EnableAlertViewArg {
    bool enabled = true;
};
struct ENABLE_ALERT_VIEW : EventWith<EnableAlertViewArg> {};
