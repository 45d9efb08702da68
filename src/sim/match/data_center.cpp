#include "sim/match/data_center.h"

#include <algorithm>

#include "engine/base/absent_error.h"
#include "engine/base/log.h"
#include "engine/files/folder_lock.h"
#include "sim/core/consts.h"
#include "sim/core/data_paths.h"
#include "sim/core/data_util.h"
#include "sim/save/save_folder.h"
#include "sim/save/save_owner.h"

namespace {

// Adds one to the number of restores in the save. The restored match also sets this number, but the game may end before
// that match is saved.
void CountFileBack(RunSave& save) {
    constexpr std::string_view File = "others.json", Key = "data_util";
    DataUtilDao notes;
    if (const std::string* saved = save.GetDocumentByKey(File, Key)) ReadJson(*saved, notes, Key);
    ++notes.int_vals_dic_ser[Consts::FileBackKey];
    save.SaveByKey(File, Key, SavedText::Of(notes));
}

}  // namespace

class DataCenter::Run {
public:
    enum Copy { Save, Backup, CopyCount };

    Run(std::shared_ptr<FolderLock> lock, const std::filesystem::path& folder, GameSavePathType kind)
        : _lock(std::move(lock)),
          _save(folder / DataPaths::GetSaveKeyByType(kind, false)),
          _backup(folder / DataPaths::GetSaveKeyByType(kind, true)),
          _hasBackups(kind != GameSavePathType::Endless) {}

    std::optional<RunSave> Read(int copy) { return (copy == Save ? _save : _backup).Read(); }
    void MarkDamaged(int copy) { (copy == Save ? _save : _backup).MarkDamaged(); }

    void Write(const RunSave& save, bool withBackup) {
        _save.Write(save);
        if (_hasBackups && (withBackup || _backup.IsDamaged() || !_backup.Exists())) _backup.Write(save);
    }

    bool HasBackup() {
        try {
            return _backup.Read().has_value();
        } catch (const std::filesystem::filesystem_error&) {
            return true;  // The backup exists, but can't be opened at the moment.
        } catch (const std::exception& error) {
            LogWarning("A backup cannot be read: {}", error.what());
            return false;
        }
    }

    void CopyBackup() {
        std::optional<RunSave> backup = _backup.Read();
        if (!backup) throw AbsentError("backup of the run");
        CountFileBack(*backup);
        _save.Write(*backup);
    }

    void Forget() {
        _save.Forget();
        _backup.Forget();
    }

    void Delete() {
        _backup.Delete();  // The backup first, because it would replace a missing save.
        _save.Delete();
    }

private:
    std::shared_ptr<FolderLock> _lock;  // Shared, because the worker may still write after the end of the DataCenter.
    SaveFolder _save, _backup;
    bool _hasBackups;
};

namespace {

void TryOutSave(const std::function<void(const RunSave&)>& tryOut, const RunSave& save) {
    try {
        if (tryOut) tryOut(save);
    } catch (const std::bad_alloc&) {
        throw;  // Not the save's fault.
    } catch (const std::exception& refusal) {
        throw DamagedSave(refusal.what());
    }
}

}  // namespace

DataCenter::DataCenter(const std::filesystem::path& folder, Workers& workers) : _workers(workers), _folder(folder) {
    const auto lock = std::make_shared<FolderLock>(folder);
    _runs = {std::make_shared<Run>(lock, folder, GameSavePathType::Normal),
             std::make_shared<Run>(lock, folder, GameSavePathType::Endless)};
}

Task<> DataCenter::OpenFor(std::string player) {
    return _workers.RunLong(&DataCenter::GiveRunsTo, std::move(player), _folder, _runs);
}

void DataCenter::GiveRunsTo(const std::string& player, const std::filesystem::path& folder, const Runs& runs) {
    if (OwnerOfSaves(folder) != player) std::ranges::for_each(runs, &Run::Forget);
    GiveSavesTo(player, folder);
}

Task<std::optional<RunSave>> DataCenter::LoadSaveAsync(GameSavePathType run,
                                                       std::function<void(const RunSave&)> tryOut) {
    std::string damages;
    for (int copy = Run::Save; copy < Run::CopyCount; ++copy) {
        try {
            std::optional<RunSave> save = co_await _workers.RunLong(&Run::Read, Of(run), copy);
            if (!save) continue;
            TryOutSave(tryOut, *save);
            if (copy == Run::Backup) LogWarning("{}The run goes on from its backup.", damages);
            co_return save;
        } catch (const DamagedSave& damage) {
            damages += fmt::format("A {} is damaged: {}. ", copy == Run::Save ? "save" : "backup", damage.what());
            _workers.RunLong(&Run::MarkDamaged, Of(run), copy);
        }
    }
    if (!damages.empty()) throw DamagedSave(damages + "The run cannot go on.");
    co_return std::nullopt;
}

Task<> DataCenter::WriteSave(GameSavePathType run, RunSave save, bool withBackup) {
    return _workers.RunLong(&Run::Write, Of(run), std::move(save), withBackup);
}

Task<bool> DataCenter::HasBackup(GameSavePathType run) { return _workers.RunLong(&Run::HasBackup, Of(run)); }

Task<> DataCenter::CopyBackupFileToGameSave(GameSavePathType run) {
    return _workers.RunLong(&Run::CopyBackup, Of(run));
}

Task<> DataCenter::DeleteGameSaveDocument(GameSavePathType run) { return _workers.RunLong(&Run::Delete, Of(run)); }
