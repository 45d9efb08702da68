#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/record/message_pack.h"
#include "online/backend/error_kind.h"
#include "online/backend/game_messages.h"
#include "sim/core/match_scores.h"
#include "sim/core/match_setup.h"

// What is told of a match when it is over. A record travels sealed: as MessagePack and Base64, enciphered, with a hash.

// The record of every match but an endless one. Times are Unix seconds, spans seconds.
struct GameEndMessage {
    int64_t TimeStamp = 0;  // Of the sending.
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
    float MapUnlockRatio = 0;  // Unlocked tiles among all.
    bool Reborn = false;       // It went on from its backup after a defeat.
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

// The record of a whole endless run.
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

// The arguments of the call that sends a packed record.
GameEndQuery Seal(std::string_view packedRecord);

// Thrown by OpenSealed, which gives the packed record again.
struct SealError : std::runtime_error {
    explicit SealError(ErrorKind kind) : std::runtime_error(EnumName(kind)), kind(kind) {}
    ErrorKind kind;  // HASH_VERIFY_FAILED or BAD_MESSAGE_FORMAT.
};
std::string OpenSealed(const GameEndQuery& sent);
