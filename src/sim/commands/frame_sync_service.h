#pragma once

#include "sim/commands/room_link.h"

// Brings the frames of a room into their order, and fetches the missing ones.
class FrameSyncService {
public:
    explicit FrameSyncService(RoomLink& room) : _room(room) {}

    // Null if the next frame has not arrived yet.
    std::optional<FrameData> NextFrame();
    int CurrentFrameIndex() const { return _currentFrameIndex; }  // The frame that NextFrame returned last, or -1.

    // Sends the command to the room. Returns false while the match catches up.
    bool AddSyncCommand(const SyncCommand& command);
    bool IsCatchingFrame() const { return _ready.size() - _nextReady > 1 || !_waiting.empty() || _lastRequested >= 0; }
    // Whether the match is more than two seconds behind. A short delay of the line does not count.
    bool IsFarBehind() const { return _ready.size() - _nextReady > 20; }

    // From now on, NextFrame returns null.
    void Stop() { _isStopped = true; }

    // Called by the room.
    void ReceiveFrame(FrameData frame);
    void ReceiveMissedFrames(std::vector<FrameData> frames);  // Ascending. Frames without commands may be missing.

private:
    RoomLink& _room;
    std::vector<FrameData> _ready;
    size_t _nextReady = 0;
    std::vector<FrameData> _waiting;  // Frames after a gap.
    int _currentFrameIndex = -1;
    int _lastReady = -1;
    int _lastRequested = -1;  // The last frame of the running request for missing frames, or -1.
    bool _isStopped = false;
};
