#pragma once

#include <string_view>

#include "online/backend/error_kind.h"

// The HTTP header with the game's MatchRules. Only players with equal rules get into the same match.

inline constexpr std::string_view MatchRulesHeader = "x-match-rules";
inline constexpr ErrorKind OtherMatchRules{40000};  // Sent to a player whose rules differ from the match's.
