#pragma once

#include "engine/base/scope.h"
#include "sim/match/data_center.h"

// The saved run of the setup's kind, or its backup. A Match has already loaded it as a test. Null if there is no run.
// Fails like DataCenter::LoadSaveAsync.
Task<std::optional<RunSave>> LoadRun(Scope& app, DataCenter& runs, const MatchSetup& setup);
