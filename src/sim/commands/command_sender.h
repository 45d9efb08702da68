#pragma once

#include <cstdint>
#include <optional>

#include "sim/commands/sync_command.h"

// The player whom a command names as its sender. Nullopt if the command is unknown or malformed.
//
// Commands without arguments, and those that only lessons or scripts send, count as unknown.
std::optional<int64_t> SenderOf(const SyncCommand& command);
