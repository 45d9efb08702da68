#pragma once

#include "engine/task/task.h"
#include "sim/match/summary_model.h"

class LoadingManager;

// What the menu knows of a run that the device may keep.
struct KeptRun {
    enum class State {
        Absent,
        Found,
        Unreadable,  // Perhaps only just now: never to be replaced unasked.
    };

    State state = State::Absent;
    SummaryModelDao summary;  // Of one that was found.
};

Task<KeptRun> FindKeptRun(Scope& scope, GameSavePathType kind);

int DayOf(const SummaryModelDao& run);

// Leads into the match that this run has kept.
void ContinueKeptRun(LoadingManager& loading, const SummaryModelDao& run);
