#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "sim/commands/sync_command.h"

// A command for the own town, and the last tick before it.
struct SavingMessageInfo {
    int64_t FrameIndex = 0;
    SyncMessage Message = {};
    std::vector<uint8_t> Bytes;
    RECORD(SavingMessageInfo, FrameIndex, Message, Bytes)
};

// In a battle the commands for the own town act at once and never leave the device. They are kept here: a player who
// rejoins runs the battle's frames again from the first, and these with them.
class BattleHistory {
public:
    // Takes up the commands that the file holds, and adds new ones to it as they come.
    void Open(const std::filesystem::path& path);

    // Takes up the commands of a record.
    void Restore(std::vector<SavingMessageInfo> commands);

    void Add(int frameIndex, const SyncCommand& command);

    // The next command taken up that followed this tick; nullopt after the last.
    std::optional<SyncCommand> NextAfter(int frameIndex);

    const std::vector<SavingMessageInfo>& Commands() const { return _commands; }

private:
    void WriteNew();

    std::vector<SavingMessageInfo> _commands;
    size_t _restored = 0;  // So many of them are from before this run.
    size_t _next = 0;

    std::filesystem::path _file;
    size_t _written = 0;     // So many of them are in the file.
    std::string _lineStart;  // Ends a line there that was torn off.
};
