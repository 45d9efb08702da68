#pragma once

#include <cstdint>
#include <optional>

#include "sim/commands/sync_command.h"

// The player whom a command or message names as its sender. Nullopt for an unknown command, or when its arguments are
// not its own. A server compares that with the real sender.
//
// The lessons' commands and HitBuilding count as unknown on purpose: they only occur where a player is alone.
std::optional<int64_t> SenderOf(const SyncCommand& command);
