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

// Adds the sender to a SetSoldierTarget that names no player, as other clients send it.
void NameSender(const CommandSender& sender, SyncCommand& command);

// Whether the sender may add this command to the match's frames.
bool MayCommand(const CommandSender& sender, const SyncCommand& command);

// Whether the sender may send this message directly to other members.
bool MayTell(const CommandSender& sender, const SyncCommand& message);
