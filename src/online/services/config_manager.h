#pragma once

#include <optional>
#include <string_view>

#include "engine/base/scope.h"
#include "online/platform/kit/config/game_config.h"

namespace ConfigManager {

// Reads a distribution's configuration from a plain JSON file in the read-only folder. Logs errors and returns nullopt.
std::optional<GameConfig> From(Scope& app, std::string_view src);

}  // namespace ConfigManager
