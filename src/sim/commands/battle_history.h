#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "sim/commands/sync_command.h"

// A command for the player's own town, and the frame after which it was handled.
struct SavingMessageInfo {
    int64_t FrameIndex = 0;
    SyncMessage Message = {};
    std::vector<uint8_t> Bytes;
    RECORD(SavingMessageInfo, FrameIndex, Message, Bytes)
};

// The commands for the player's own town in a battle. They are repeated when he rejoins.
class BattleHistory {
public:
    // Loads the commands in the file. Add then appends new ones to it.
    void Open(const std::filesystem::path& path);

    // Loads the commands of a recorded match, so that its replay handles them again.
    void Restore(std::vector<SavingMessageInfo> commands);

    void Add(int frameIndex, const SyncCommand& command);

    // Returns the next loaded command, and moves on. Null if that command belongs to a later frame, or if none is left.
    std::optional<SyncCommand> NextAfter(int frameIndex);

    const std::vector<SavingMessageInfo>& Commands() const { return _commands; }

private:
    void WriteNew();

    std::vector<SavingMessageInfo> _commands;
    size_t _restored = 0;  // The number of commands that were loaded.
    size_t _next = 0;

    std::filesystem::path _file;
    size_t _written = 0;
    std::string _lineStart;  // A line feed, if the last line of the file is incomplete.
};
