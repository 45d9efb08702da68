#include "sim/match/local_server.h"

#include <algorithm>
#include <utility>

#include "sim/commands/frame_sync_service.h"

constexpr double SecondsPerFrame = 0.1;

void LocalServer::Update(double seconds) {
    _secondsLeft = std::min(_secondsLeft, SecondsPerFrame) + seconds;
    _framesLeft = 2;
}

void LocalServer::Deliver(FrameSyncService& frames) {
    if (_framesLeft == 0 || _secondsLeft < SecondsPerFrame) return;
    --_framesLeft;
    _secondsLeft -= SecondsPerFrame;
    frames.ReceiveFrame(NextFrame());
}

void LocalServer::SendCommand(const SyncCommand& command) {
    if (!IsPlayBack()) _commands.push_back(command);
}

FrameData LocalServer::NextFrame() {
    if (_beforeFrame) _beforeFrame(_nextFrame);
    if (!IsPlayBack()) return {_nextFrame++, std::exchange(_commands, {})};
    if (_nextRecorded < _recorded.size() && _recorded[_nextRecorded].frameIndex == _nextFrame) {
        ++_nextFrame;
        return _recorded[_nextRecorded++];
    }
    return {_nextFrame++, {}, _recorded[_nextRecorded - 1].step};
}
