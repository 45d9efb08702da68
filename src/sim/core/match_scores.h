#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/record/record.h"
#include "sim/math/fix.h"

// Parts of the match results that the device sends to the backend.

// The progress that a run adds to an achievement.
struct AchievementRecord {
    std::string Key;
    std::optional<std::string> Target;
    int Count = 0;
    RECORD(AchievementRecord, Key, Target, Count)
};

// The progress that a run adds to a task.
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

struct GameEndBuildingInfo {
    int64_t PlayerId = 0;
    int Id = 0;     // The id of the building's row.
    int Count = 0;  // Without ruins.
    int DamageCount = 0;
    RECORD(GameEndBuildingInfo, PlayerId, Id, Count, DamageCount)
};

struct MatchScores {
    std::vector<GameEndBuildingInfo> buildings;
    std::vector<GameEndResourceScore> goods;
    std::vector<GameEndExpScore> experience;
    int killCount = 0;
    int unlockedTiles = 0;
    Fix time;
};
