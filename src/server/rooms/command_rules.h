#pragma once

#include <cstdint>

#include "sim/commands/sync_command.h"

// Who wants to send something, and where.
struct CommandSender {
    int64_t playerId = 0;
    bool isInBattle = false;
    bool isForDevelopers = false;  // The server.
    int newestFrame = -1;
};

// Whether he may put a command into the frames, or tell the others of his room something. It has to say that it comes
// from himself.
bool MayCommand(const CommandSender& sender, const SyncCommand& command);
bool MayTell(const CommandSender& sender, const SyncCommand& message);
