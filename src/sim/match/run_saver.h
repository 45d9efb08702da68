#pragma once

#include "engine/base/scope.h"
#include "sim/core/data_util.h"
#include "sim/match/data_center.h"

class Cues;

// Saves the running match soon after its start, every 20 s of match time, and on request. In a pause, saves ten times
// as often, because match time is slower then and the player can still build.
class RunSaver : public Owner {
public:
    explicit RunSaver(Scope& match);

    // Completes when the current state of the match is on the disk. False if it can't be written. Does nothing after
    // StopSaving.
    Task<bool> OnSaveDocuments();

    // To be called when the match is over. Keeps the save and the backup.
    void StopSaving() { _isOver = true; }

    // Deletes the save and the backup, and stops saving.
    Task<> OnGameOverDeleteDocument();

private:
    void OnBackupDocuments();
    Task<bool> SaveWhileAsked();

    const MatchSetup& _setup;
    const RunSave& _save;
    const DataUtil& _notes;
    EventBus& _events;
    Cues& _cues;
    DataCenter& _dataCenter;
    MainThread& _mainThread;
    const Owner _pauseTimer;
    std::optional<Task<bool>> _saving;
    bool _saveAsked = false;
    bool _backupAsked;
    bool _isOver = false;
};
