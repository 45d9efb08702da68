#pragma once

#include <optional>
#include <string_view>

#include "engine/base/scope.h"
#include "online/platform/kit/config/game_config.h"

namespace ConfigManager {

// A distribution from a file of plain JSON in the read-only folder. Nullopt after a failure, which is logged.
std::optional<GameConfig> From(Scope& app, std::string_view src);

}  // namespace ConfigManager
