#pragma once

#include <functional>

#include "sim/commands/room_link.h"
#include "sim/match/match_record.h"

// Makes the frames of a match that is played alone, ten a second. What a slow rendered frame leaves over is made up
// for, with two frames at most, so that the match keeps real time.
class LocalServer : public RoomLink {
public:
    LocalServer() = default;

    // Plays a record again and goes on from its end. Until then it takes no commands.
    explicit LocalServer(const MatchRecord& record) : _recorded(record.frames), _recordedCount(record.frameCount) {}

    // Runs `action` before each frame is made: what it sends stands in that frame.
    void BeforeEachFrame(std::function<void(int frame)> action) { _beforeFrame = std::move(action); }

    bool IsPlayBack() const override { return _nextFrame < _recordedCount; }

    void Update(double seconds) override;
    void Deliver(FrameSyncService& frames) override;
    void SendCommand(const SyncCommand& command) override;
    void SendRoomMessage(int64_t, const SyncCommand&) override {}
    void RequestFrames(int, int) override {}  // Frames cannot get lost here.

protected:
    FrameData NextFrame();

private:
    std::function<void(int frame)> _beforeFrame;
    std::vector<SyncCommand> _commands;
    int _nextFrame = 0;
    double _secondsLeft = 0;
    int _framesLeft = 0;  // In this rendered frame.

    std::vector<FrameData> _recorded;
    size_t _nextRecorded = 0;
    int _recordedCount = 0;
};
