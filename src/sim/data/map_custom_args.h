#pragma once

#include <string>
#include <string_view>

#include "engine/base/scope.h"

struct MapConfig;

// What the map of a match sets for itself, by its key; empty where it sets nothing. Numbers go through Fix::Parse.
std::string GetMapCustomArgByKey(const Scope& match, std::string_view key);
std::string GetMapCustomArgByKey(const MapConfig& map, std::string_view key);
