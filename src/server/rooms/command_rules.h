#pragma once

#include <cstdint>

#include "sim/commands/sync_command.h"

// The member that wants to send a command, and the kind of its match.
struct CommandSender {
    int64_t playerId = 0;
    bool isInBattle = false;
    bool isForDevelopers = false;  // Whether the server accepts developers' commands.
    int newestFrame = -1;
};

// MayCommand is for commands in the frames, MayTell for messages to other members outside the frames. Both refuse a
// command that names another sender.
bool MayCommand(const CommandSender& sender, const SyncCommand& command);
bool MayTell(const CommandSender& sender, const SyncCommand& message);
