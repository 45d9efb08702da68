#pragma once

#include <cstdint>
#include <optional>

#include "sim/commands/sync_command.h"

// The player whom a command or message names as its sender, for a server to compare with the real sender. Nullopt if
// the command is unknown or its arguments are malformed.
//
// The lessons' commands and HitBuilding count as unknown on purpose: they only occur in matches of a single player.
std::optional<int64_t> SenderOf(const SyncCommand& command);
