#pragma once

#include <fmt/format.h>

#include <string>

#include "online/backend/error_kind.h"
#include "sim/match/match_version.h"

// Only games with the same rules can play one match together: any others would part without a word. So each names its
// own in a header of its calls, and the server lets nobody into a room whose owner has others.

inline constexpr std::string_view MatchRulesHeader = "x-match-rules";
inline constexpr ErrorKind OtherMatchRules{40000};  // Other servers than ours ask for none.

inline std::string MatchRulesWith(std::string_view digestOfTables) {
    return fmt::format("{}:{}", MatchVersion, digestOfTables);
}
