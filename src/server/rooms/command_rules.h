#pragma once

#include <cstdint>

#include "sim/commands/sync_command.h"

// The member that wants to send a command, and the kind of its match.
struct CommandSender {
    int64_t playerId = 0;
    bool isInBattle = false;
    bool isForDevelopers = false;  // The server.
    int newestFrame = -1;
};

// Whether the sender may put a command into the frames, or send it to the others of the room. The command has to name
// him as its sender.
bool MayCommand(const CommandSender& sender, const SyncCommand& command);
bool MayTell(const CommandSender& sender, const SyncCommand& message);
