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

// The runs that a player has on this device: one of each kind, and a backup from which a lost one can be tried again.
// Outlives the matches. A worker does what is asked in its order, so a delete or a load need not wait for a save first.
class DataCenter : public Owner {
public:
    // Keeps the folder to itself: throws FolderInUse when another process has it.
    DataCenter(const std::filesystem::path& folder, Workers& workers);

    // From now on, after all that was asked for until now, the runs are those of this player. He has a name that no
    // other player of this device has. The others find theirs when they are back, and the first one what was there
    // before him.
    Task<> OpenFor(std::string player);

    // The run that can go on; nullopt when no run is kept. The backup takes the place of a save that is damaged, or for
    // which `tryOut` throws. Fails when neither serves, and for a save that cannot be opened just now, since the backup
    // would set its run back. Changes nothing on the disk. To play the run, call LoadRun.
    Task<std::optional<RunSave>> LoadSaveAsync(GameSavePathType run, std::function<void(const RunSave&)> tryOut = {});

    // Replaces the whole run, or fails and changes nothing. The backup is replaced too if asked for, or missing; an
    // endless run has none.
    Task<> WriteSave(GameSavePathType run, RunSave save, bool withBackup);

    // Whether a lost run can be tried again. CopyBackupFileToGameSave does it: the save is replaced by its backup.
    Task<bool> HasBackup(GameSavePathType run);
    Task<> CopyBackupFileToGameSave(GameSavePathType run);

    Task<> DeleteGameSaveDocument(GameSavePathType run);

private:
    class Run;
    using Runs = std::array<std::shared_ptr<Run>, 2>;  // Only the worker looks into them.

    static void GiveRunsTo(const std::string& player, const std::filesystem::path& folder, const Runs& runs);
    const std::shared_ptr<Run>& Of(GameSavePathType run) const { return _runs.at(size_t(run)); }

    Workers& _workers;
    const std::filesystem::path _folder;
    Runs _runs;
};
