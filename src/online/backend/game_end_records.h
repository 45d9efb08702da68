#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/record/message_pack.h"
#include "online/backend/error_kind.h"
#include "online/backend/game_messages.h"
#include "sim/core/match_scores.h"
#include "sim/core/match_setup.h"

// Records that the game sends to the backend after a match, encrypted by Seal. New fields belong at the end, because
// PackMessage writes the values without their names.

// The record of a match that is neither a battle nor an endless run. Times are in Unix seconds, durations in seconds.
struct GameEndMessage {
    int64_t TimeStamp = 0;  // When it was sent.
    int64_t RoomId = 0;
    int TimeZoneOffset = 0;
    std::vector<GameEndBuildingInfo> BuildingList;
    std::vector<GameEndResourceScore> ResourceScoreList;
    std::vector<GameEndExpScore> ExpScoreList;
    std::vector<AchievementRecord> AchievementRecords;
    std::vector<TaskRecord> TaskRecords;
    int KillCount = 0;
    float GameTime = 0;
    float GameRealTime = 0;
    int64_t GameStartTime = 0;
    bool Win = false;
    float MapUnlockRatio = 0;  // The share of tiles that are unlocked.
    bool Reborn = false;       // Continued from a backup after a defeat.
    GameMapType MapType = GameMapType::FreeMap;
    int TypedMapId = 0;
    int Difficulty = 0;
    int DifficultyLevel = 0;
    int MapId = 0;
    int ExplorePoint = 0;
    std::string DynamicInfo;  // JSON of a HistoryDynamicInfo.
    RECORD(GameEndMessage, TimeStamp, RoomId, TimeZoneOffset, BuildingList, ResourceScoreList, ExpScoreList,
           AchievementRecords, TaskRecords, KillCount, GameTime, GameRealTime, GameStartTime, Win, MapUnlockRatio,
           Reborn, MapType, TypedMapId, Difficulty, DifficultyLevel, MapId, ExplorePoint, DynamicInfo)
};

struct EndlessGameEndMessage {
    int64_t TimeStamp = 0;
    int TimeZoneOffset = 0;
    std::vector<AchievementRecord> AchievementRecords;
    std::vector<TaskRecord> TaskRecords;
    int KillCount = 0;
    float GameTime = 0;
    float GameRealTime = 0;
    int64_t GameStartTime = 0;
    std::string DynamicInfo;  // JSON of an EndlessHistoryDynamicInfo.
    RECORD(EndlessGameEndMessage, TimeStamp, TimeZoneOffset, AchievementRecords, TaskRecords, KillCount, GameTime,
           GameRealTime, GameStartTime, DynamicInfo)
};

// Encrypts a record that was packed by PackMessage.
GameEndQuery Seal(std::string_view packedRecord);

// Thrown by OpenSealed, the reverse of Seal.
struct SealError : std::runtime_error {
    explicit SealError(ErrorKind kind) : std::runtime_error(EnumName(kind)), kind(kind) {}
    ErrorKind kind;  // HASH_VERIFY_FAILED or BAD_MESSAGE_FORMAT.
};
std::string OpenSealed(const GameEndQuery& sent);
