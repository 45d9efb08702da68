#pragma once

#include <string>
#include <string_view>

#include "engine/base/scope.h"
#include "engine/text/numbers.h"

struct MapConfig;

// What the map of a match sets for itself, by its key; empty where it sets nothing. A rule reads numbers through
// Fix::Parse.
std::string GetMapCustomArgByKey(const Scope& match, std::string_view key);
std::string GetMapCustomArgByKey(const MapConfig& map, std::string_view key);

// What the map of a match sets for itself, as a text or a number; `otherwise` where it sets nothing.
template <typename T>
T GetMapCustomArgByKey(const Scope& match, std::string_view key, T otherwise) {
    const std::string text = GetMapCustomArgByKey(match, key);
    T value;
    return !text.empty() && TypeParse::TryParse(text, value) ? value : otherwise;
}
