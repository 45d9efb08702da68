#pragma once

#include <string>
#include <string_view>

#include "engine/base/scope.h"
#include "engine/text/numbers.h"

struct MapConfig;

// An argument from the map's `custom_args`, or "" if it is not set. The simulation must parse fractions with
// Fix::Parse, because all devices need the same result.
std::string GetMapCustomArgByKey(const Scope& match, std::string_view key);
std::string GetMapCustomArgByKey(const MapConfig& map, std::string_view key);

// Returns `otherwise` if the map does not set the argument to a valid value.
template <typename T>
T GetMapCustomArgByKey(const Scope& match, std::string_view key, T otherwise) {
    const std::string text = GetMapCustomArgByKey(match, key);
    T value;
    return !text.empty() && TypeParse::TryParse(text, value) ? value : otherwise;
}
