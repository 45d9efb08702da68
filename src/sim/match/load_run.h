#pragma once

#include "engine/base/scope.h"
#include "sim/match/data_center.h"

// Loads the saved run of the setup's kind, or its backup, and tests it by making a Match from it. Null if there is no
// run. Fails like DataCenter::LoadSaveAsync.
Task<std::optional<RunSave>> LoadRun(Scope& app, DataCenter& runs, const MatchSetup& setup);
