#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/scope.h"
#include "engine/containers/ordered_map.h"
#include "engine/task/task.h"
#include "online/player/results/match_records.h"

class ServerUtils;
class Workers;

// What came of a match or of an endless run, until the backend has paid for it.
struct GameEndResult {
    std::optional<GameEndMessage> match;  // One of the two.
    std::optional<EndlessGameEndMessage> endlessRun;

    std::optional<int64_t> roomId;      // The room that the player still has to leave,
    int roomSeed = 0;                   // if it is still that of this match.
    OrderedMap<int, int> remoteValues;  // The player's counts with this match, by their keys.
    bool isSafe = true;                 // On the disk or paid. Not part of the record: what is read from there is.
    RECORD(GameEndResult, match, endlessRun, roomId, roomSeed, remoteValues)
};

// The signed-in player's results that wait on the disk, a file for each. His account's scope has one.
class ResultFiles : public Owner {
public:
    explicit ResultFiles(Scope& account);

    Task<bool> Keep(const GameEndResult& result);  // False when the disk does not take it.
    Task<> Delete(const GameEndResult& result);
    Task<bool> MarkRefused(const GameEndResult& result);  // Read gives it again after the next start of the game.

    // What is reached so far in a match with others. The player may leave several before the backend answers, and
    // begins each anew when he goes back into it.
    Task<bool> KeepUnfinished(const GameEndResult& result);
    Task<> DeleteUnfinished(int roomSeed);
    Task<bool> Finish(const GameEndResult& unfinished);  // Now it is a result like any other. False when it is gone.

    // The oldest first. Damaged ones are kept beside, and the player is told.
    Task<std::vector<GameEndResult>> Read();
    Task<std::vector<GameEndResult>> ReadUnfinished();
    Task<bool> HasAny();  // Of both.

private:
    Task<bool> Write(std::filesystem::path file, std::string text);
    Task<std::vector<GameEndResult>> ReadKind(std::string_view extension);
    std::filesystem::path Folder() const;
    std::filesystem::path FileOf(const GameEndResult& result) const;
    std::filesystem::path UnfinishedFileOf(int roomSeed) const;

    const Scope& _account;
    Workers& _workers;
    ServerUtils& _server;
    bool _hasTakenUpRefused = false;
};
