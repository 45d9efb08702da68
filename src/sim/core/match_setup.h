#pragma once

#include <optional>
#include <string>
#include <vector>

#include "sim/core/predefined_save.h"

enum class GameMapType : int { FreeMap, StoryMap, OnlineMap, EndlessMap };
enum class GameSavePathType : int { Normal, Endless };

enum class GameMode : int {
    Alone = -1,
    Cooperation,  // All players share one land and run the same simulation.
    Battle,       // Each device simulates its own player's town, and gets reports of the others.
};

struct CardItemData {
    int ItemId = 0;
    int Level = 0;
    int Exp = 0;
    RECORD(CardItemData, ItemId, Level, Exp)
};

// Special values of a player id. Both are 0, so it depends on the use which one is meant.
inline constexpr int64_t LocalPlayer = 0;  // In requests and look-ups: the player of this device.
inline constexpr int64_t Everybody = 0;    // As a building's owner: all players share it.

struct LocalPlayerInfo {
    int64_t PlayerId = 0;
    int DivisionRank = 0;
    int Level = 0;
    int HeadIconIndex = 0;
    std::string Name;
    std::vector<CardItemData> CardList;
    int heroId = 0;
    int highestDifficulty = 0;       // The highest difficulty that the player has unlocked. Strengthens his buildings.
    std::vector<int> dailyCardPool;  // Items that level-ups offer today, besides those of the hero's cards.

    bool OwnsCard(int itemId) const;

    RECORD(LocalPlayerInfo, PlayerId, DivisionRank, Level, HeadIconIndex, Name, CardList, heroId, highestDifficulty,
           dailyCardPool)
};

// A buff that was bought between two levels of an endless run, for one unit or for all.
struct EndlessBuffData {
    int id = 0;
    std::string target;
    RECORD(EndlessBuffData, id, target)
};

// How a guided lesson changes the rules. The defaults change nothing.
struct LessonRules {
    std::string guide;      // The running lesson (guide_rules.h). If empty, lesson commands are ignored.
    bool inLesson = false;  // Nothing is saved, nothing counts for achievements, and the lesson decides who wins.
    bool enemiesCome = true;
    bool halvesDurations = false;  // Halves all build and repair times. Buffs and buildDurationRate don't count.
    Fix buildDurationRate = 1;
    std::vector<int> dayLengths;   // In seconds. If empty, the map's environment decides.
    int soldierChoiceSeries = -1;  // The fixed series of soldier upgrades to offer. -1: random offers.
    RECORD(LessonRules, guide, inLesson, enemiesCome, halvesDurations, buildDurationRate, dayLengths,
           soldierChoiceSeries)
};

// What a match must know before its first tick. For a new match, the same setup and frames give the same match.
struct MatchSetup {
    std::vector<LocalPlayerInfo> players = {LocalPlayerInfo()};  // A player's index is his team.
    int64_t localPlayerId = 0;
    GameMode mode = GameMode::Alone;

    GameMapType mapType = GameMapType::FreeMap;
    int mapId = 0;
    int typedMapId = -1;  // The map's number among the maps of its type.
    int generatorIndex = 0;
    int seed = 0;
    int difficulty = 0;
    int difficultyLevel = 0;         // The level within the difficulty, or of an endless run.
    std::vector<int> selectionList;  // The options chosen with the difficulty.
    std::vector<int> randomBuffs;
    std::vector<EndlessBuffData> endlessBuffs;
    LessonRules lesson;

    // The town that a new match begins with. Ignored by a continued run.
    std::optional<ManuallySaveData> predefinedSave;

    GameSavePathType savePathType = GameSavePathType::Normal;
    int64_t startTime = 0;  // When the run began, by the server's clock, in Unix seconds.
    // How often this run has been restored from its backup, including this time. 0 if this match does not restore it.
    int fileBackTime = 0;

    // A replay of a record, which is neither saved nor paid. Not part of the record.
    bool isPlayBack = false;

    bool IsRemoteServer() const { return mode != GameMode::Alone; }
    // Whether the match runs in a room with other players. False for the replay of such a match.
    bool IsPlayedInRoom() const { return IsRemoteServer() && !isPlayBack; }
    bool IsBattleMode() const { return mode == GameMode::Battle; }

    // True for the local player, and also for Everybody.
    bool IsSelf(int64_t playerId) const { return playerId == LocalPlayer || playerId == localPlayerId; }

    const LocalPlayerInfo* FindPlayer(int64_t playerId) const;
    int GetPlayerTeamId(int64_t playerId) const;            // 0 if he is not in this match.
    int PlayerIndex(int64_t playerId = LocalPlayer) const;  // The player's place among all players, sorted by id.

    RECORD(MatchSetup, players, localPlayerId, mode, mapType, mapId, typedMapId, generatorIndex, seed, difficulty,
           difficultyLevel, selectionList, randomBuffs, endlessBuffs, lesson, predefinedSave, savePathType, startTime,
           fileBackTime)
};
