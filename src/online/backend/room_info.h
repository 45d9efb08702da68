#pragma once

#include <cstdint>
#include <string>
#include <vector>

// What the backend tells of a room, and of those who play in it.

struct PlayerInfo {
    int64_t PlayerId = 0;
    int64_t LastCheckTime = 0;
    int HeroId = 0;
};

struct RoomInfo {
    std::vector<PlayerInfo> PlayerList;
    int64_t RoomId = 0;
    bool Gaming = false;
    std::string TurnUrl;  // Host and port of the room server.
    int RandomSeed = 0;
    int InitPlayerCount = 0;
    bool OpenJoining = false;
    int GamingMode = 0;  // 0: together; 1: against one another.
    int Difficulty = 0;
    int DifficultyLevel = 0;
};

struct UserCard {
    int64_t playerId = 0;
    int cardId = 0;
    int cardLevel = 0;
    int cardExp = 0;
    int64_t timestamp = 0;
};

struct MatchedPlayerInfo {
    int64_t playerId = 0;
    int divisionRank = 0;
    int level = 0;
    int headIconIndex = 0;
    std::string name;
    std::vector<UserCard> cardList;
};

struct MatchResult {
    std::vector<MatchedPlayerInfo> playerList;
};
