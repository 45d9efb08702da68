#include "sim/match/data_center.h"

#include "engine/base/absent_error.h"
#include "sim/core/consts.h"
#include "sim/save/save_folder.h"

class DataCenter::Run {
public:
    Run(const std::filesystem::path& folder, bool hasBackups)
        : _save(folder), _backup(folder.native() + "Backup"), _hasBackups(hasBackups) {}

    std::optional<RunSave> Load() {
        std::optional<RunSave> save = _save.Read();
        return save ? save : _backup.Read();
    }

    void Write(const RunSave& save, bool withBackup) {
        _save.Write(save);
        if (_hasBackups && (withBackup || !_backup.Exists())) _backup.Write(save);
    }

    bool HasBackup() { return _backup.Read().has_value(); }

    void CopyBackup() {
        const std::optional<RunSave> backup = _backup.Read();
        if (!backup) throw AbsentError("backup of the run");
        _save.Write(*backup);
    }

    void Delete() {
        _backup.Delete();  // First, or it would take the place of the save.
        _save.Delete();
    }

private:
    SaveFolder _save, _backup;
    bool _hasBackups;
};

DataCenter::DataCenter(const std::filesystem::path& folder, Workers& workers)
    : _workers(workers),
      _runs{std::make_shared<Run>(folder / Consts::NormalGameSaveKey, true),
            std::make_shared<Run>(folder / Consts::EndlessGameSaveKey, false)} {}

Task<std::optional<RunSave>> DataCenter::LoadSaveAsync(GameSavePathType run) {
    return _workers.RunLong(&Run::Load, Of(run));
}

Task<> DataCenter::WriteSave(GameSavePathType run, RunSave save, bool withBackup) {
    return _workers.RunLong(&Run::Write, Of(run), std::move(save), withBackup);
}

Task<bool> DataCenter::HasBackup(GameSavePathType run) { return _workers.RunLong(&Run::HasBackup, Of(run)); }

Task<> DataCenter::CopyBackupFileToGameSave(GameSavePathType run) {
    return _workers.RunLong(&Run::CopyBackup, Of(run));
}

Task<> DataCenter::DeleteGameSaveDocument(GameSavePathType run) { return _workers.RunLong(&Run::Delete, Of(run)); }
