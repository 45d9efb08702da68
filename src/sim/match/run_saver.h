#pragma once

#include "engine/base/scope.h"
#include "sim/core/data_util.h"
#include "sim/match/data_center.h"

class Cues;

// Saves the running match: soon after its start, every 20 s of match time, and on request. The main thread only copies
// the state, and a worker writes it.
class RunSaver : public Owner {
public:
    explicit RunSaver(Scope& match);

    // Completes when the current state of the match is on the disk. False if that has failed; a hint then tells the
    // player.
    Task<bool> OnSaveDocuments();

    // To be called when the match is over. The run can still be tried again from its backup.
    void StopSaving() { _isOver = true; }

    // To be called when the whole run is over, not only the match. Deletes the save and the backup.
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
    std::optional<Task<bool>> _saving;
    bool _saveAsked = false;
    bool _backupAsked;
    bool _isOver = false;
};
