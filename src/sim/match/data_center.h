#pragma once

#include <array>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>

#include "engine/base/owner.h"
#include "engine/task/workers.h"
#include "sim/core/match_setup.h"
#include "sim/save/run_save.h"

// The saved runs of a player on this device: one of each kind, and a backup to try a lost run again. The calls are
// executed in order, so there is no need to wait between them.
class DataCenter : public Owner {
public:
    // Locks the folder. Throws FolderInUse if another process has locked it.
    DataCenter(const std::filesystem::path& folder, Workers& workers);

    // Switches to the runs of `player`, whose name is unique on this device. The other players' runs are kept. The
    // first player also gets the runs that were there before him.
    Task<> OpenFor(std::string player);

    // The run to continue. Null if there is none. Uses the backup if the save is missing or damaged, or if `tryOut`
    // throws. Fails if neither is usable, or if the save can't be opened at the moment. To play the run, call LoadRun.
    Task<std::optional<RunSave>> LoadSaveAsync(GameSavePathType run, std::function<void(const RunSave&)> tryOut = {});

    // Replaces the save, and then the backup if `withBackup` is true or there is no usable backup. If this fails, each
    // of the two is still whole. Endless runs have no backup.
    Task<> WriteSave(GameSavePathType run, RunSave save, bool withBackup);

    // Whether a lost run can be tried again. CopyBackupFileToGameSave then replaces the save by the backup.
    Task<bool> HasBackup(GameSavePathType run);
    Task<> CopyBackupFileToGameSave(GameSavePathType run);

    Task<> DeleteGameSaveDocument(GameSavePathType run);

private:
    class Run;
    using Runs = std::array<std::shared_ptr<Run>, 2>;  // Only the worker accesses them.

    static void GiveRunsTo(const std::string& player, const std::filesystem::path& folder, const Runs& runs);
    const std::shared_ptr<Run>& Of(GameSavePathType run) const { return _runs.at(size_t(run)); }

    Workers& _workers;
    const std::filesystem::path _folder;
    Runs _runs;
};
