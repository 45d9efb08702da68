#pragma once

#include <string>

#include "online/backend/asset_messages.h"
#include "online/backend/backend_operation.h"

// What the backend tells of a room, and of those who play in it.

struct PlayerInfo {
    int64_t PlayerId = 0;
    int64_t LastCheckTime = 0;
    int HeroId = 0;
    RECORD(PlayerInfo, PlayerId, LastCheckTime, HeroId)
};

struct RoomInfo {
    std::vector<PlayerInfo> PlayerList;
    int64_t RoomId = 0;  // Its owner's player id.
    bool Gaming = false;
    std::string TurnUrl;  // Host and port of the room server.
    int RandomSeed = 0;
    int InitPlayerCount = 0;
    bool OpenJoining = false;
    int GamingMode = 0;  // 0: together; 1: against one another.
    int Difficulty = 0;
    int DifficultyLevel = 0;
    RECORD(RoomInfo, PlayerList, RoomId, Gaming, TurnUrl, RandomSeed, InitPlayerCount, OpenJoining, GamingMode,
           Difficulty, DifficultyLevel)
};

struct CheckMatchedResult {
    std::optional<::RoomInfo> RoomInfo;  // Absent while he waits.
    int WaitingCount = 0;
    RECORD(CheckMatchedResult, RoomInfo, WaitingCount)
};

struct MasterSetRoomInfo {
    int Difficulty = 0;
    RECORD(MasterSetRoomInfo, Difficulty)
};

struct MatchedPlayerInfo {
    int64_t PlayerId = 0;
    int DivisionRank = 0;
    int Level = 0;
    int HeadIconIndex = 0;
    std::string Name;
    std::vector<UserCard> CardList;
    RECORD(MatchedPlayerInfo, PlayerId, DivisionRank, Level, HeadIconIndex, Name, CardList)
};

struct MatchResult {
    std::vector<MatchedPlayerInfo> PlayerList;
    RECORD(MatchResult, PlayerList)
};

struct UserBattleInfo {
    int64_t PlayerId = 0;
    int Score = 0;
    int64_t LastPlayedRoomId = 0;  // The next two are of that match.
    int LastRank = 0;
    int LastScoreChange = 0;
    RECORD(UserBattleInfo, PlayerId, Score, LastPlayedRoomId, LastRank, LastScoreChange)
};

struct RoomQuery {
    std::optional<int64_t> roomId;
    RECORD(RoomQuery, roomId)
};

namespace GameMatchApi {
inline constexpr auto ExitRoomById = Changing<bool, RoomQuery>("/GameMatch/ExitRoomById");
}
