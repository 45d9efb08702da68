#pragma once

#include "engine/task/task.h"
#include "sim/match/summary_model.h"

class LoadingManager;

// A run saved on this device, as the menu shows it.
struct KeptRun {
    enum class State {
        Absent,
        Found,
        Unreadable,  // The run may be readable later, so never overwrite it without asking.
    };

    State state = State::Absent;
    SummaryModelDao summary;  // Set if `state` is Found.
};

Task<KeptRun> FindKeptRun(Scope& scope, GameSavePathType kind);

int DayOf(const SummaryModelDao& run);

void ContinueKeptRun(LoadingManager& loading, const SummaryModelDao& run);
