#pragma once

#include "sim/match/summary_model.h"

class LoadingManager;

// Leads into the match that this run has kept.
void ContinueKeptRun(LoadingManager& loading, const SummaryModelDao& run);
