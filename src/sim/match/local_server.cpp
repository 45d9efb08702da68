#include "sim/match/local_server.h"

#include <algorithm>

#include "sim/core/frame_sync_service.h"

constexpr double SecondsPerFrame = 0.1;

void LocalServer::Update(double seconds) { _secondsLeft = std::min(_secondsLeft + seconds, 2 * SecondsPerFrame); }

void LocalServer::Deliver(FrameSyncService& frames) {
    if (_secondsLeft < SecondsPerFrame) return;
    _secondsLeft -= SecondsPerFrame;
    frames.ReceiveFrame({_nextFrame++, std::exchange(_commands, {})});
}
