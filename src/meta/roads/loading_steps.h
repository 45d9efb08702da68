#pragma once

#include "meta/roads/loading_context.h"

class Scope;
struct PreparedMatch;

// The steps that prepare the next match, as the app's LoadingManager describes it. The last step hands `match` over to
// the LoadingManager. `match` must live as long as `owner`.
std::vector<LoadingStep> MatchLoadingSteps(const Owner& owner, Scope& app, PreparedMatch& match);

// The steps for a match in a room, whose setup is already in `match`. The caller hands `match` to the LoadingManager
// when the match begins.
std::vector<LoadingStep> RoomLoadingSteps(Scope& app, PreparedMatch& match);
