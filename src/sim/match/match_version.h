#pragma once

#include <fmt/format.h>

#include <string>
#include <string_view>

#include "sim/data/tables/configurator.h"

// Identifies the rules in the code. The build computes it from the sources.
extern const std::string_view MatchVersion;

// Games with different rules can't play together or replay each other's records.
inline std::string MatchRules(const Configurator& tables) {
    return fmt::format("{}:{}", MatchVersion, tables.Digest());
}
