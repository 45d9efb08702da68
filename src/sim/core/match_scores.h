#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/record/record.h"

// What a match counts for its players. Its record tells the backend of it in this form.

// How far the local player has come with an achievement of his account, and with a task.
struct AchievementRecord {
    std::string Key;
    std::optional<std::string> Target;
    int Count = 0;
    RECORD(AchievementRecord, Key, Target, Count)
};

struct TaskRecord {
    std::string Key;
    int Count = 0;
    RECORD(TaskRecord, Key, Count)
};

struct GameEndResourceScore {
    int64_t PlayerId = 0;
    int Score = 0;
    RECORD(GameEndResourceScore, PlayerId, Score)
};

struct GameEndExpScore {
    int64_t PlayerId = 0;
    float Exp = 0;
    RECORD(GameEndExpScore, PlayerId, Exp)
};
