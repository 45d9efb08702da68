#pragma once

#include "meta/roads/loading_context.h"

class Scope;
struct PreparedMatch;

// What prepares the next match, as the app's LoadingManager describes it. The match is handed from step to step, and by
// the last one to the LoadingManager. It belongs to the owner, with whom a step that waits ends.
std::vector<LoadingStep> MatchLoadingSteps(const Owner& owner, Scope& app, PreparedMatch& match);

// The rest of what a match in a room needs. The caller hands the match over when all members are there.
std::vector<LoadingStep> RoomLoadingSteps(Scope& app, PreparedMatch& match);
