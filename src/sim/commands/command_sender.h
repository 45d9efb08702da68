#pragma once

#include <cstdint>
#include <optional>

#include "sim/commands/sync_command.h"

// Who a command or message says that it comes from. None where there is no such command, or its arguments are not its
// own. A server compares him with the one who has sent it.
std::optional<int64_t> SenderOf(const SyncCommand& command);
