#pragma once

#include "sim/commands/room_link.h"

// Brings the frames of a room into their order, and fetches the missing ones.
class FrameSyncService {
public:
    explicit FrameSyncService(RoomLink& room) : _room(room) {}

    // The next frame to run, if it is there.
    std::optional<FrameData> NextFrame();
    int CurrentFrameIndex() const { return _currentFrameIndex; }  // Of the last one; -1 before the first.

    // False, and nothing is sent, while missed frames are caught up: the player does not see the town he commands.
    bool AddSyncCommand(const SyncCommand& command);
    bool IsCatchingFrame() const { return _ready.size() - _nextReady > 1 || !_waiting.empty() || _lastRequested >= 0; }

    // No frame follows, whatever comes.
    void Stop() { _isStopped = true; }

    // For the room.
    void ReceiveFrame(FrameData frame);
    void ReceiveMissedFrames(std::vector<FrameData> frames);  // Ascending; those without commands may be left out.

private:
    RoomLink& _room;
    std::vector<FrameData> _ready;
    size_t _nextReady = 0;
    std::vector<FrameData> _waiting;  // Behind a gap.
    int _currentFrameIndex = -1;
    int _lastReady = -1;
    int _lastRequested = -1;  // -1: nothing is missing.
    bool _isStopped = false;
};
