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

// The saved runs of a player, one of each kind. The calls are executed in order.
class DataCenter : public Owner {
public:
    // Locks the folder. Throws FolderInUse if another process has locked it.
    DataCenter(const std::filesystem::path& folder, Workers& workers);

    // Switches to the runs of `player`. Each player of this device needs a different name.
    Task<> OpenFor(std::string player);

    // The run to continue. Null if there is none. Uses the backup if the save is missing or damaged, or if `tryOut`
    // throws. Fails if a damaged run has no usable backup, or if a file can't be opened at the moment.
    Task<std::optional<RunSave>> LoadSaveAsync(GameSavePathType run, std::function<void(const RunSave&)> tryOut = {});

    // Replaces the save. Also replaces the backup if `withBackup` is set, or if the backup is missing or known to be
    // damaged. Endless runs have no backup.
    Task<> WriteSave(GameSavePathType run, RunSave save, bool withBackup);

    // False if the backup is missing or damaged.
    Task<bool> HasBackup(GameSavePathType run);
    // Replaces the save by the backup.
    Task<> CopyBackupFileToGameSave(GameSavePathType run);

    Task<> DeleteGameSaveDocument(GameSavePathType run);

private:
    class Run;
    using Runs = std::array<std::shared_ptr<Run>, 2>;  // Only the worker thread calls the functions of a Run.

    static void GiveRunsTo(const std::string& player, const std::filesystem::path& folder, const Runs& runs);
    const std::shared_ptr<Run>& Of(GameSavePathType run) const { return _runs.at(size_t(run)); }

    Workers& _workers;
    const std::filesystem::path _folder;
    Runs _runs;
};
