#pragma once

#include <fmt/format.h>

#include <string>
#include <string_view>

#include "sim/data/tables/configurator.h"

// Names the rules of a match that are code, as the build has found them in its sources.
extern const std::string_view MatchVersion;

// Names all rules of a match. Only games with the same ones can play one together, or see each other's records: any
// others would part without a word.
inline std::string MatchRules(const Configurator& tables) {
    return fmt::format("{}:{}", MatchVersion, tables.Digest());
}
