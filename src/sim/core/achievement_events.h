#pragma once

#include <string_view>

#include "engine/event/event_bus.h"

// Progress of the local player in an achievement of his account.
struct AchievementArg {
    std::string_view key, target;
    int amount = 1;
};
struct RECORD_ACHIEVEMENT_PROGRESS : EventWith<AchievementArg> {};

struct TaskProgressArg {
    std::string_view key;
    int count = 1;
};
struct RECORD_TASK_PROGRESS : EventWith<TaskProgressArg> {};
