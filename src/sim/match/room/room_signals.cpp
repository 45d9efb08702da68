#include "sim/match/room/room_signals.h"

#include "sim/commands/commands.h"
#include "sim/core/cues.h"
#include "sim/core/game_timer.h"
#include "sim/map/map_grid.h"

namespace {

const Fix SecondsBetweenSignals = 5;

}  // namespace

RoomSignals::RoomSignals(Scope& match)
    : ControllerBasic(match),
      _commands(match.Need<Commands>()),
      _cues(match.Need<Cues>()),
      _timer(match.Need<GameTimer>()),
      _grid(match.Need<MapGrid>()) {
    _commands.Handle<SendRoomSignal>([this](const SendRoomSignal& signal) {
        if (IsSignal(signal.signalId, signal.index))
            _cues.Tell<SEND_ROOM_SIGNAL>({signal.playerId, signal.signalId, signal.index});
    });
}

void RoomSignals::InputSendRoomSignal(int signalId, TileIndex index) const {
    if (!IsSignal(signalId, index)) return;
    const Fix now = _timer.CurrentTime();
    Fix& lastTime = _lastSendTimes[signalId];
    if (now < lastTime + SecondsBetweenSignals) return _cues.Tell<SHOW_HINT>({"信号发送过于频繁，请等待一会再发送"});
    lastTime = now;
    _commands.Tell(SendRoomSignal{.signalId = signalId, .index = index});
}

bool RoomSignals::IsSignal(int signalId, TileIndex index) const {
    return signalId >= 0 && signalId < SignalCount && _grid.terrain.Contains(index);
}
