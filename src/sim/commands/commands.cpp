#include "sim/commands/commands.h"

namespace {

// How a command travels. The value is the command's number / 1000.
enum Kind { OfTheTown, OfABattle, Record, ToPlayers };

// SyncTotalExp is a Record, although its number says ToPlayers: absent players would miss a command of that kind.
int KindOf(SyncMessage message) { return message == SyncMessage::SyncTotalExp ? Record : int(message) / 1000; }

}  // namespace

Commands::Commands(Scope& match)
    : _setup(match.Need<MatchSetup>()),
      _events(match.Need<EventBus>()),
      _room(match.Need<RoomLink>()),
      _frames(match.Need<FrameSyncService>()),
      _history(match.Need<BattleHistory>()) {}

void Commands::HandleBare(SyncMessage message, std::function<void()> handler) {
    Enter(message, [handler = std::move(handler)](const SyncCommand&) { Guarded(typeid(Commands), handler); });
}

void Commands::Enter(SyncMessage message, Handler handler) {
    if (!_handlers.try_emplace(message, std::move(handler)).second) LogError("{} has two handlers", ToString(message));
}

bool Commands::SendPacked(const SyncCommand& command) {
    if (_isStopped) return false;
    if (TravelsInFrames(command.message)) return _frames.AddSyncCommand(command);
    const bool isRunning = _frames.CurrentFrameIndex() >= 0 && !_frames.IsCatchingFrame() && !_room.IsPlayBack();
    if (KindOf(command.message) != OfTheTown || !isRunning) return false;
    _waiting.push_back(command);
    if (!_isBusy) CallWaiting();
    return true;
}

void Commands::CallWaiting() {
    _isBusy = true;
    for (; !_waiting.empty(); _waiting.pop_front()) {
        _history.Add(_frames.CurrentFrameIndex(), _waiting.front());
        Call(_waiting.front());
    }
    _isBusy = false;
}

void Commands::Apply(const std::vector<SyncCommand>& commands) {
    _isBusy = true;
    for (const SyncCommand& command : commands) {
        if (TravelsInFrames(command.message)) Call(command);
    }
}

void Commands::ApplyOwn() {
    CallWaiting();
    while (const std::optional<SyncCommand> command = _history.NextAfter(_frames.CurrentFrameIndex())) Call(*command);
}

void Commands::ReceiveRoomMessage(const SyncCommand& message) {
    // KindOf would exclude SyncTotalExp, which other clients send as a message.
    if (int(message.message) / 1000 == ToPlayers) Call(message);
}

bool Commands::TravelsInFrames(SyncMessage message) const {
    switch (KindOf(message)) {
        case OfTheTown:
            return !_setup.IsBattleMode();
        case OfABattle:
            return _setup.IsBattleMode();
        default:
            return KindOf(message) == Record;
    }
}

void Commands::Call(const SyncCommand& command) {
    _events.Dispatch<COMMAND_ARRIVED>(command);
    const auto handler = _handlers.find(command.message);
    if (handler == _handlers.end()) {
        LogError("No handle method for: {}", ToString(command.message));
        return;
    }
    handler->second(command);
}
