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

// Special player ids. Both are 0: the use decides which one is meant.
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
    int highestDifficulty = 0;       // Strengthens his buildings. In a room, the room's difficulty.
    std::vector<int> dailyCardPool;  // Item ids of the cards that level-ups can offer in addition to the hero's cards.

    bool OwnsCard(int itemId) const;

    RECORD(LocalPlayerInfo, PlayerId, DivisionRank, Level, HeadIconIndex, Name, CardList, heroId, highestDifficulty,
           dailyCardPool)
};

// A buff that was bought between two levels of an endless run.
struct EndlessBuffData {
    int id = 0;
    std::string target;  // The unit that the buff adds, if any.
    RECORD(EndlessBuffData, id, target)
};

// How a guided lesson changes the rules. The defaults change nothing.
struct LessonRules {
    std::string guide;      // The key of the match's guide (guide_rules.h). If empty, lesson commands are ignored.
    bool inLesson = false;  // Nothing is saved, nothing counts for achievements, and the lesson decides who wins.
    bool enemiesCome = true;
    bool halvesDurations = false;  // Halves the build and repair times. Ignores buffs and buildDurationRate.
    Fix buildDurationRate = 1;
    std::vector<int> dayLengths;   // In seconds: day, night, day and so on. If empty, the map decides.
    int soldierChoiceSeries = -1;  // The number of the fixed offer for all army level-ups. -1: the usual offers.
    RECORD(LessonRules, guide, inLesson, enemiesCome, halvesDurations, buildDurationRate, dayLengths,
           soldierChoiceSeries)
};

// What a match must know before its first tick.
struct MatchSetup {
    std::vector<LocalPlayerInfo> players = {LocalPlayerInfo()};  // A player's index in this list is his team id.
    int64_t localPlayerId = 0;
    GameMode mode = GameMode::Alone;

    GameMapType mapType = GameMapType::FreeMap;
    int mapId = 0;
    int typedMapId = -1;  // A story or online map's row id, in StoryMapConfig or MultiPlayerMapConfig.
    int generatorIndex = 0;
    int seed = 0;
    int difficulty = 0;
    int difficultyLevel = 0;         // The level within the difficulty, or of an endless run.
    std::vector<int> selectionList;  // Saved with the run, but no rule reads it.
    std::vector<int> randomBuffs;
    std::vector<EndlessBuffData> endlessBuffs;
    LessonRules lesson;

    // The town that a new match begins with. Ignored by a continued run.
    std::optional<ManuallySaveData> predefinedSave;

    GameSavePathType savePathType = GameSavePathType::Normal;
    int64_t startTime = 0;  // When the match began, in Unix seconds. Unchanged when the run is continued.
    // If this match restores a run from its backup: the number of restores so far, including this one. Otherwise 0.
    int fileBackTime = 0;

    // Whether the match began as a replay. Such a match is not saved and brings no rewards.
    bool isPlayBack = false;

    bool IsRemoteServer() const { return mode != GameMode::Alone; }
    // Whether the match runs in a room with other players. False for the replay of such a match.
    bool IsPlayedInRoom() const { return IsRemoteServer() && !isPlayBack; }
    bool IsBattleMode() const { return mode == GameMode::Battle; }

    // True for the local player, and also for Everybody.
    bool IsSelf(int64_t playerId) const { return playerId == LocalPlayer || playerId == localPlayerId; }

    const LocalPlayerInfo* FindPlayer(int64_t playerId) const;
    int GetPlayerTeamId(int64_t playerId) const;            // Starts at 0. Also 0 for an unknown player.
    int PlayerIndex(int64_t playerId = LocalPlayer) const;  // The player's place among all players, sorted by id.

    RECORD(MatchSetup, players, localPlayerId, mode, mapType, mapId, typedMapId, generatorIndex, seed, difficulty,
           difficultyLevel, selectionList, randomBuffs, endlessBuffs, lesson, predefinedSave, savePathType, startTime,
           fileBackTime)
};
