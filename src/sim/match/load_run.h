#pragma once

#include "engine/base/scope.h"
#include "sim/match/data_center.h"

// Loads the saved run for `setup`, and tests it by making a Match from it. Null if there is none. Fails if neither the
// run nor its backup can be continued.
Task<std::optional<RunSave>> LoadRun(Scope& app, DataCenter& runs, const MatchSetup& setup);
