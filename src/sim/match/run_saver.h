#pragma once

#include "engine/base/scope.h"
#include "sim/core/data_util.h"
#include "sim/match/data_center.h"

class Cues;

// Saves the running match: soon after its start, every 20 s of match time, and when it is asked to. A worker writes
// what the main thread has only copied. One save is written at a time; what is asked for meanwhile follows it.
class RunSaver : public Owner {
public:
    explicit RunSaver(Scope& match);

    // Done when the match, as it is now, is on the disk. False if that has failed, which the player is told, too.
    Task<bool> OnSaveDocuments();

    // The match is over, but its run can still be tried again from its backup.
    void StopSaving() { _isOver = true; }

    // Its run is over, too.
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
