#pragma once

#include <string_view>

#include "online/backend/error_kind.h"

// Each game sends its MatchRules (sim/match/match_version.h) in this header. The server lets only players with equal
// rules into the same match.

inline constexpr std::string_view MatchRulesHeader = "x-match-rules";
inline constexpr ErrorKind OtherMatchRules{40000};  // Only our own server sends it.
