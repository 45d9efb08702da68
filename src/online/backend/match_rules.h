#pragma once

#include <string_view>

#include "online/backend/error_kind.h"

// Each game names its MatchRules (sim/match/match_version.h) in a header of its calls, and the server lets nobody into
// a match whose others have different ones.

inline constexpr std::string_view MatchRulesHeader = "x-match-rules";
inline constexpr ErrorKind OtherMatchRules{40000};  // Other servers than ours ask for none.
