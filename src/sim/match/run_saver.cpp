#include "sim/match/run_saver.h"

#include <utility>

#include "engine/base/log.h"
#include "sim/core/consts.h"
#include "sim/core/controller_basic.h"
#include "sim/core/cues.h"
#include "sim/core/game_timer.h"

RunSaver::RunSaver(Scope& match)
    : _setup(match.Need<MatchSetup>()),
      _save(match.Need<RunSave>()),
      _notes(match.Need<DataUtil>()),
      _events(match.Need<EventBus>()),
      _cues(match.Need<Cues>()),
      _dataCenter(match.Need<DataCenter>()),
      _mainThread(match.Need<MainThread>()),
      _backupAsked(_save.IsNew()) {  // A new run's first save replaces the backup, which may belong to an older run.
    auto& timer = match.Need<GameTimer>();
    const auto save = [this] { OnSaveDocuments(); };
    timer.StartTimer(*this, 20, save);
    timer.StartTimer(_pauseTimer, 2, [=, &timer] {
        if (timer.IsPause()) save();
    });
    _events.Listen<ON_GAME_INITIALIZED>(*this, [=, this, &timer] { timer.DelayCall(*this, 3, save); });
    _events.Listen<ASYNC_WRITE_SAVE>(*this, save);
    _events.Listen<ASYNC_WRITE_SAVE_BACKUP>(*this, [this] { OnBackupDocuments(); });
}

Task<bool> RunSaver::OnSaveDocuments() {
    _saveAsked = true;
    if (!_saving || _saving->Done()) _saving = SaveWhileAsked();
    return *_saving;
}

void RunSaver::OnBackupDocuments() {
    if (_notes.GetIntegerByKey(Consts::FileBackKey, 0) >= Consts::MaxFileBackTime) return;
    _backupAsked = true;
    OnSaveDocuments();
}

Task<> RunSaver::OnGameOverDeleteDocument() {
    StopSaving();
    return _dataCenter.DeleteGameSaveDocument(_setup.savePathType);
}

Task<bool> RunSaver::SaveWhileAsked() {
    bool isSaved = true;
    while (_saveAsked && !_isOver) {
        co_await _mainThread.Delay(0);  // Waits for the end of the current tick.
        if (_isOver) break;
        _saveAsked = false;
        const bool withBackup = std::exchange(_backupAsked, false);
        _events.Dispatch<SERIALIZE_MONO_SAVE>();
        try {
            co_await _dataCenter.WriteSave(_setup.savePathType, _save, withBackup);
            isSaved = true;
        } catch (const std::exception& error) {
            LogError("The run is not saved: {}", error.what());
            _cues.Tell<SHOW_HINT>({"城镇未能保存，请检查磁盘空间"});
            _backupAsked |= withBackup;  // If a backup was due, the next save writes it.
            isSaved = false;
        }
    }
    co_return isSaved || _isOver;
}
