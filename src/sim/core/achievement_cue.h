#pragma once

#include <string_view>

#include "engine/event/event_bus.h"

// The local player has come closer to an achievement. A cue; its texts are constants or those of rows.
struct AchievementArg {
    std::string_view key, target;
    int amount = 1;
};
struct RECORD_ACHIEVEMENT_PROGRESS : EventWith<AchievementArg> {};
