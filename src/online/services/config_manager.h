#pragma once

#include <optional>
#include <string_view>

#include "engine/base/scope.h"
#include "online/platform/kit/config/game_config.h"

namespace ConfigManager {

// Reads a configuration from a plain JSON file in the read-only folder. Nullopt after an error.
std::optional<GameConfig> From(Scope& app, std::string_view src);

}  // namespace ConfigManager
