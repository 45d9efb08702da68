#pragma once

#include <optional>
#include <string>
#include <vector>

#include "sim/core/predefined_save.h"

enum class GameMapType : int { FreeMap, StoryMap, OnlineMap, EndlessMap };
enum class GameSavePathType : int { Normal, Endless };

enum class GameMode : int {
    Alone = -1,
    Cooperation,  // All players share one town's land and run the same simulation.
    Battle,       // Each runs a town of his own and sees what the others tell of theirs.
};

struct CardItemData {
    int ItemId = 0;
    int Level = 0;
    int Exp = 0;
    RECORD(CardItemData, ItemId, Level, Exp)
};

// What can stand in the place of a player's id. Both are stored as 0, so the place tells which is meant.
inline constexpr int64_t LocalPlayer = 0;  // In requests and look-ups: who plays on this device.
inline constexpr int64_t Everybody = 0;    // As a building's owner: all players share it.

// One player of a match, on whichever device.
struct LocalPlayerInfo {
    int64_t PlayerId = 0;
    int DivisionRank = 0;
    int Level = 0;
    int HeadIconIndex = 0;
    std::string Name;
    std::vector<CardItemData> CardList;
    int heroId = 0;
    int highestDifficulty = 0;       // That he has unlocked; it strengthens his buildings.
    std::vector<int> dailyCardPool;  // The items that his level-ups offer today beside his hero's cards.

    bool OwnsCard(int itemId) const;

    RECORD(LocalPlayerInfo, PlayerId, DivisionRank, Level, HeadIconIndex, Name, CardList, heroId, highestDifficulty,
           dailyCardPool)
};

// Bought between the levels of an endless run, for a unit or for all.
struct EndlessBuffData {
    int id = 0;
    std::string target;
    RECORD(EndlessBuffData, id, target)
};

// What a guided lesson changes in the rules. As made, it changes nothing.
struct LessonRules {
    std::string guide;      // The lesson that teaches here (guide_rules.h). Empty: lesson commands are ignored.
    bool inLesson = false;  // Nothing is saved, nothing counts for achievements, and the lesson decides who wins.
    bool enemiesCome = true;
    bool halvesDurations = false;  // Of building and repairing.
    Fix buildDurationRate = 1;
    std::vector<int> dayLengths;   // In seconds. Empty: those of the map's environment.
    int soldierChoiceSeries = -1;  // Which fixed series the soldiers' upgrades are offered from; -1: they are drawn.
    RECORD(LessonRules, guide, inLesson, enemiesCome, halvesDurations, buildDurationRate, dayLengths,
           soldierChoiceSeries)
};

// All that a match must know before its first tick. The same setup and the same frames give the same match.
struct MatchSetup {
    std::vector<LocalPlayerInfo> players = {LocalPlayerInfo()};  // A player's place is his team.
    int64_t localPlayerId = 0;                                   // Who plays on this device.
    GameMode mode = GameMode::Alone;

    GameMapType mapType = GameMapType::FreeMap;
    int mapId = 0;
    int typedMapId = -1;  // The number within its type.
    int generatorIndex = 0;
    int seed = 0;
    int difficulty = 0;
    int difficultyLevel = 0;         // Of an endless run: its level.
    std::vector<int> selectionList;  // What was chosen with the difficulty.
    std::vector<int> randomBuffs;
    std::vector<EndlessBuffData> endlessBuffs;
    LessonRules lesson;

    // What a new match finds there already. A run that goes on has its own town.
    std::optional<ManuallySaveData> predefinedSave;

    GameSavePathType savePathType = GameSavePathType::Normal;
    int64_t startTime = 0;  // Of the run, by the server's clock in Unix seconds.
    int fileBackTime = 0;   // When a lost run is tried again from its backup: how often that has happened. Else 0.

    // Runs from a record, and so is neither kept nor paid. No record notes it.
    bool isPlayBack = false;

    bool IsRemoteServer() const { return mode != GameMode::Alone; }
    // Whether a server and other players are there. Not when the match of a room is played again from its record.
    bool IsPlayedInRoom() const { return IsRemoteServer() && !isPlayBack; }
    bool IsBattleMode() const { return mode == GameMode::Battle; }

    // Also true for what is Everybody's.
    bool IsSelf(int64_t playerId) const { return playerId == LocalPlayer || playerId == localPlayerId; }

    const LocalPlayerInfo* FindPlayer(int64_t playerId) const;
    int GetPlayerTeamId(int64_t playerId) const;            // 0 for someone who does not play.
    int PlayerIndex(int64_t playerId = LocalPlayer) const;  // His place by the players' ids.

    RECORD(MatchSetup, players, localPlayerId, mode, mapType, mapId, typedMapId, generatorIndex, seed, difficulty,
           difficultyLevel, selectionList, randomBuffs, endlessBuffs, lesson, predefinedSave, savePathType, startTime,
           fileBackTime)
};
