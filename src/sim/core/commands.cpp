#include "sim/core/commands.h"

#include "sim/core/guarded.h"

void Commands::Apply(const std::vector<SyncCommand>& commands) {
    for (const SyncCommand& command : commands) {
        if (TravelsInFrames(command.message)) Call(command);
    }
}

bool Commands::Route(const SyncCommand& command) {
    if (_isStopped) return false;
    return TravelsInFrames(command.message) && _frames.AddSyncCommand(command);
}

bool Commands::TravelsInFrames(SyncMessage message) const {
    const int number = int(message);
    if (number < 1000) return !_setup.IsBattle();
    if (number < 2000) return _setup.IsBattle();
    return number < 3000;
}

void Commands::Call(const SyncCommand& command) {
    const auto handler = _handlers.find(command.message);
    if (handler == _handlers.end()) {
        LogError("No handle method for: {}", int(command.message));
        return;
    }
    Guarded(fmt::format("Command {}", int(command.message)), [&] { handler->second(command); });
}
