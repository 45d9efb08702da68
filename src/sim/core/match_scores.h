#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/record/record.h"
#include "sim/math/fix.h"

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

// A player's buildings of one kind.
struct GameEndBuildingInfo {
    int64_t PlayerId = 0;
    int Id = 0;     // Of its row.
    int Count = 0;  // Those that stand whole.
    int DamageCount = 0;
    RECORD(GameEndBuildingInfo, PlayerId, Id, Count, DamageCount)
};

// What a match has come to by a tick. All its players reckon it alike.
struct MatchScores {
    std::vector<GameEndBuildingInfo> buildings;
    std::vector<GameEndResourceScore> goods;
    std::vector<GameEndExpScore> experience;
    int killCount = 0;
    int unlockedTiles = 0;
    Fix time;
};
