#pragma once

#include "meta/roads/loading_context.h"

class Scope;
struct PreparedMatch;

// The steps that prepare the next match. The last step hands `match` to the LoadingManager. `match` must live until the
// steps have ended or `owner` is destroyed.
std::vector<LoadingStep> MatchLoadingSteps(const Owner& owner, Scope& app, PreparedMatch& match);

// The steps that prepare a match in a room. `match` must already contain the setup. The caller hands it to the
// LoadingManager when the match begins.
std::vector<LoadingStep> RoomLoadingSteps(Scope& app, PreparedMatch& match);
