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

// The result of a match or an endless run, kept until the backend has paid for it.
struct GameEndResult {
    std::optional<GameEndMessage> match;  // Either this or `endlessRun` is set.
    std::optional<EndlessGameEndMessage> endlessRun;

    std::optional<int64_t> roomId;      // The room that the player must still leave.
    int roomSeed = 0;                   // Identifies the match, because the room may have started another one.
    OrderedMap<int, int> remoteValues;  // The player's statistics including this match, by key.
    bool isSafe = true;                 // False if neither the disk nor the backend has the result.
    RECORD(GameEndResult, match, endlessRun, roomId, roomSeed, remoteValues)
};

// The signed-in player's results that wait on the disk, one file each.
class ResultFiles : public Owner {
public:
    explicit ResultFiles(Scope& account);

    Task<bool> Keep(const GameEndResult& result);  // False if the file can't be written.
    Task<> Delete(const GameEndResult& result);
    // Marks a refused result, so that Read leaves it out until the next sign-in.
    Task<bool> MarkRefused(const GameEndResult& result);

    // Keeps the progress in a match with others. Replaces the match's earlier progress.
    Task<bool> KeepUnfinished(const GameEndResult& result);
    Task<> DeleteUnfinished(int roomSeed);
    // Marks it as finished. False if its file is gone, or if the match has another result.
    Task<bool> Finish(const GameEndResult& unfinished);

    // Sorted by start time. Damaged files are renamed, and the player is told.
    Task<std::vector<GameEndResult>> Read();
    Task<std::vector<GameEndResult>> ReadUnfinished();
    Task<bool> HasAny();  // Unfinished results count, refused ones don't.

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
