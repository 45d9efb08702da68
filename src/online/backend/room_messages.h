#pragma once

#include <string>

#include "online/backend/asset_messages.h"
#include "online/backend/backend_operation.h"
#include "online/backend/error_kind.h"
#include "sim/core/match_setup.h"

struct PlayerInfo {
    int64_t PlayerId = 0;
    // Unix seconds of the player's last call about this room. During a match: when it began.
    int64_t LastCheckTime = 0;
    int HeroId = 0;
    RECORD(PlayerInfo, PlayerId, LastCheckTime, HeroId)
};

struct RoomInfo {
    std::vector<PlayerInfo> PlayerList;
    int64_t RoomId = 0;  // The owner's player id, or a battle's number.
    bool Gaming = false;
    std::string TurnUrl;  // Host and port of the room server.
    int RandomSeed = 0;
    int InitPlayerCount = 0;
    bool OpenJoining = false;
    GameMode GamingMode = GameMode::Cooperation;
    int Difficulty = 0;
    int DifficultyLevel = 0;
    RECORD(RoomInfo, PlayerList, RoomId, Gaming, TurnUrl, RandomSeed, InitPlayerCount, OpenJoining, GamingMode,
           Difficulty, DifficultyLevel)
};

// When the match began, in Unix seconds.
inline int64_t StartOf(const RoomInfo& match) {
    return match.PlayerList.empty() ? 0 : match.PlayerList.front().LastCheckTime;
}

// A battle with two or three players waits this many seconds for another player.
inline constexpr int SecondsForFriends = 8;

struct CheckMatchedResult {
    std::optional<::RoomInfo> RoomInfo;  // Empty while the player waits.
    int WaitingCount = 0;
    int OtherVersionsWaiting = 0;  // Waiting players with other match rules. Only our own server sends it.
    RECORD(CheckMatchedResult, RoomInfo, WaitingCount, OtherVersionsWaiting)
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
    int64_t LastPlayedRoomId = 0;  // The last battle. LastRank and LastScoreChange are its results.
    int LastRank = 0;
    int LastScoreChange = 0;
    RECORD(UserBattleInfo, PlayerId, Score, LastPlayedRoomId, LastRank, LastScoreChange)
};

struct CreateRoomQuery {
    std::optional<bool> findable;  // Whether strangers can find the room.
    RECORD(CreateRoomQuery, findable)
};

struct RoomQuery {
    std::optional<int64_t> roomId;
    RECORD(RoomQuery, roomId)
};

struct ChangeGameDifficultyQuery {
    std::optional<int> difficulty, difficultyLevel;
    RECORD(ChangeGameDifficultyQuery, difficulty, difficultyLevel)
};

struct ChangePlayerHeroQuery {
    std::optional<int64_t> roomId;
    std::optional<int> heroId;
    RECORD(ChangePlayerHeroQuery, roomId, heroId)
};

struct LostPlayerQuery {
    std::optional<int64_t> playerId;
    RECORD(LostPlayerQuery, playerId)
};

namespace GameMatchApi {
// Returns the room's id.
inline constexpr auto CreateRoom = Changing<int64_t, CreateRoomQuery>("/GameMatch/CreateRoom");
inline constexpr auto FetchOpeningRoomCount = Reading<int>("/GameMatch/FetchOpeningRoomCount");
inline constexpr auto MatchOpeningRoom = Reading<RoomInfo>("/GameMatch/MatchOpeningRoom");  // Finds a room to join.
inline constexpr auto JoinRoomById = Changing<RoomInfo, RoomQuery>("/GameMatch/JoinRoomById");
inline constexpr auto ChangeGameDifficulty =
    Changing<RoomInfo, ChangeGameDifficultyQuery>("/GameMatch/ChangeGameDifficulty");
inline constexpr auto ExitRoomById = Changing<bool, RoomQuery>("/GameMatch/ExitRoomById");
inline constexpr auto CheckRoomInfo = Reading<RoomInfo, RoomQuery>("/GameMatch/CheckRoomInfo");
inline constexpr auto ChangePlayerHero = Changing<bool, ChangePlayerHeroQuery>("/GameMatch/ChangePlayerHero");
inline constexpr auto ChangeRoomInfo = Changing<bool, Nothing, MasterSetRoomInfo>("/GameMatch/ChangeRoomInfo");
inline constexpr auto HeartBeat = Reading<bool, RoomQuery>("/GameMatch/HeartBeat");
inline constexpr auto CheckGamingRoomExist = Reading<RoomInfo, RoomQuery>("/GameMatch/CheckGamingRoomExist");
inline constexpr auto StartRoomGame = Changing<bool>("/GameMatch/StartRoomGame");
inline constexpr auto Match = Changing<bool>("/GameMatch/Match");
inline constexpr auto CheckMatched = Reading<CheckMatchedResult>("/GameMatch/CheckMatched");
inline constexpr auto CancelMatch = Changing<bool>("/GameMatch/CancelMatch");  // False if the battle has begun.
inline constexpr auto ReportPlayerLostBattleConnection =
    Changing<bool, LostPlayerQuery>("/GameMatch/ReportPlayerLostBattleConnection");
inline constexpr auto GetUserBattleInfo = Reading<UserBattleInfo>("/GameMatch/GetUserBattleInfo");
}  // namespace GameMatchApi
