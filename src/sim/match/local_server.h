#pragma once

#include <functional>

#include "sim/commands/room_link.h"
#include "sim/match/match_record.h"

// Makes the frames of a match that is not played in a room, ten per second.
class LocalServer : public RoomLink {
public:
    LocalServer() = default;

    // Plays the frames of a record and ignores all commands meanwhile. Then continues from the end of the record.
    explicit LocalServer(const MatchRecord& record) : _recorded(record.frames), _recordedCount(record.frameCount) {}

    // Runs `action` before each frame is made, so that it can add commands.
    void BeforeEachFrame(std::function<void(int frame)> action) { _beforeFrame = std::move(action); }

    bool IsPlayBack() const override { return _nextFrame < _recordedCount; }

    void Update(double seconds) override;
    void Deliver(FrameSyncService& frames) override;
    void SendCommand(const SyncCommand& command) override;
    void SendRoomMessage(int64_t, const SyncCommand&) override {}
    void RequestFrames(int, int) override {}  // Local frames can't get lost.

protected:
    FrameData NextFrame();

private:
    std::function<void(int frame)> _beforeFrame;
    std::vector<SyncCommand> _commands;
    int _nextFrame = 0;
    double _secondsLeft = 0;
    int _framesLeft = 0;  // At most this many frames are still delivered before the next Update.

    std::vector<FrameData> _recorded;
    size_t _nextRecorded = 0;
    int _recordedCount = 0;
};
