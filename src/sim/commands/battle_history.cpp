#include "sim/commands/battle_history.h"

#include <string>

#include "engine/base/log.h"
#include "engine/record/json.h"

void BattleHistory::Open(const std::filesystem::path& path) {
    std::vector<SavingMessageInfo> commands;
    std::ifstream lines(path);
    bool isWhole = true;
    for (std::string line; std::getline(lines, line);) {
        isWhole = !lines.eof();
        try {
            SavingMessageInfo command;
            ReadJson(line, command, path.native());
            commands.push_back(std::move(command));
        } catch (const JsonError& error) {  // The last line is broken when the app ended while it wrote it.
            LogWarning("A command of the battle is lost: {}", error.what());
        }
    }
    Restore(std::move(commands));

    std::filesystem::create_directories(path.parent_path());
    _file.open(path, std::ios::app);
    if (!isWhole) _file << '\n';
}

void BattleHistory::Restore(std::vector<SavingMessageInfo> commands) {
    _commands = std::move(commands);
    _restored = _commands.size();
}

void BattleHistory::Add(int frameIndex, const SyncCommand& command) {
    _commands.push_back({frameIndex, command.message, command.args});
    if (_file.is_open() && !(_file << WriteJson(_commands.back()) << std::endl)) {
        LogError("A command of the battle could not be written: it is lost when the player rejoins.");
        _file.clear();
    }
}

std::optional<SyncCommand> BattleHistory::NextAfter(int frameIndex) {
    if (_next == _restored || _commands[_next].FrameIndex > frameIndex) return std::nullopt;
    const SavingMessageInfo& command = _commands[_next++];
    return SyncCommand{command.Message, command.Bytes};
}
