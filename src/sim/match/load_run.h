#pragma once

#include "engine/base/scope.h"
#include "sim/match/data_center.h"

// The kept run of the setup's kind, as a save that a Match of this app and setup is known to take: the last one, or
// else its backup. Nullopt when no run is kept. Fails as DataCenter::LoadSaveAsync does.
Task<std::optional<RunSave>> LoadRun(Scope& app, DataCenter& runs, const MatchSetup& setup);
