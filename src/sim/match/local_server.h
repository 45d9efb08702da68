#pragma once

#include "sim/core/room_link.h"

// Makes the frames of a match that is played alone, ten a second. What a slow rendered frame leaves over is made up
// for, with two frames at most, so that the match keeps real time.
class LocalServer : public RoomLink {
public:
    void Update(double seconds) override;
    void Deliver(FrameSyncService& frames) override;
    void SendCommand(const SyncCommand& command) override { _commands.push_back(command); }
    void RequestFrames(int, int) override {}  // None gets lost.

private:
    std::vector<SyncCommand> _commands;
    int _nextFrame = 0;
    double _secondsLeft = 0;
};
