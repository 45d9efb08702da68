#include "sim/commands/frame_sync_service.h"

#include <utility>

#include "engine/base/log.h"

std::optional<FrameData> FrameSyncService::NextFrame() {
    if (_isStopped) return std::nullopt;
    if (_nextReady == _ready.size()) {
        _ready.clear();
        _nextReady = 0;
        _room.Deliver(*this);
        if (_ready.empty()) return std::nullopt;
    }
    _currentFrameIndex = _ready[_nextReady].frameIndex;
    return std::move(_ready[_nextReady++]);
}

bool FrameSyncService::AddSyncCommand(const SyncCommand& command) {
    if (IsCatchingFrame()) return false;
    _room.SendCommand(command);
    return true;
}

void FrameSyncService::ReceiveFrame(FrameData frame) {
    constexpr int MostMissing = 24 * 60 * 60 * 10;  // A day of frames. A larger gap must be an error.
    const int lastReceived = _waiting.empty() ? _lastReady : _waiting.back().frameIndex;
    if (frame.frameIndex <= lastReceived || frame.frameIndex - MostMissing > _lastReady) {
        LogError("local frame index error!");
        return;
    }
    if (frame.frameIndex == _lastReady + 1) {
        _lastReady = frame.frameIndex;
        _ready.push_back(std::move(frame));
        return;
    }
    _waiting.push_back(std::move(frame));
    if (_lastRequested >= 0) return;
    _lastRequested = _waiting.back().frameIndex;
    LogInfo("Try Catch {} frames.", _lastRequested - _lastReady);
    _room.RequestFrames(_lastReady + 1, _lastRequested);
}

void FrameSyncService::ReceiveMissedFrames(std::vector<FrameData> frames) {
    auto listed = frames.begin();
    while (_lastReady < _lastRequested) {
        ++_lastReady;
        while (listed != frames.end() && listed->frameIndex < _lastReady) ++listed;
        const bool isListed = listed != frames.end() && listed->frameIndex == _lastReady;
        _ready.push_back(isListed ? std::move(*listed) : FrameData{.frameIndex = _lastReady});
    }
    _lastRequested = -1;
    LogInfo("Got {} frames!", _ready.size() - _nextReady);

    for (FrameData& frame : std::exchange(_waiting, {})) {
        if (frame.frameIndex > _lastReady) ReceiveFrame(std::move(frame));
    }
}
