/*
 * Keeps the loaded commands and the new ones in a single list, with the loaded ones in front. Open
 * or Restore has to run before Add, because Restore replaces the list. New commands are appended
 * to the file as lines of JSON, and NextAfter hands out only the loaded part, so a command added
 * during play is not repeated.
 */
#include "sim/commands/battle_history.h"

#include <fstream>

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "engine/record/json.h"

void BattleHistory::Open(const std::filesystem::path& path) {
    std::vector<SavingMessageInfo> commands;
    std::ifstream lines(path);
    bool isWhole = true;
    for (std::string line; std::getline(lines, line);) {
        // std::getline reaches the end of the file within a line only if that line has no line
        // feed.
        isWhole = !lines.eof();
        try {
            SavingMessageInfo command;
            ReadJson(line, command, path.native());
            commands.push_back(std::move(command));
        } catch (const JsonError& error) {  // The app may have ended while it wrote the last line.
            LogWarning("A command of the battle is lost: {}", error.what());
        }
    }
    Restore(std::move(commands));
    _file = path;
    _written = _commands.size();
    // Without this line feed, the next command would be joined to the incomplete line and become
    // unreadable too.
    _lineStart = isWhole ? "" : "\n";
}

void BattleHistory::Restore(std::vector<SavingMessageInfo> commands) {
    _commands = std::move(commands);
    _restored = _commands.size();
}

void BattleHistory::Add(int frameIndex, const SyncCommand& command) {
    _commands.push_back({frameIndex, command.message, command.args});
    if (!_file.empty()) WriteNew();
}

// Appends the new commands to the file, and those that failed before.
void BattleHistory::WriteNew() {
    try {
        // `_written` advances only after a successful append, so after an error the next Add tries
        // again from the same command.
        for (; _written < _commands.size(); ++_written, _lineStart.clear())
            AppendLine(_file, _lineStart + WriteJson(_commands[_written]));
    } catch (const std::filesystem::filesystem_error& error) {
        LogError("A command of the battle is not on the disk yet: {}", error.what());
    }
}

std::optional<SyncCommand> BattleHistory::NextAfter(int frameIndex) {
    // With commands at frames 5, 5 and 8, NextAfter(5) returns two commands and then null. The
    // first test also keeps the index within the loaded part.
    if (_next == _restored || _commands[_next].FrameIndex > frameIndex) return std::nullopt;
    const SavingMessageInfo& command = _commands[_next++];
    return SyncCommand{command.Message, command.Bytes};
}
