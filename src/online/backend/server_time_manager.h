#pragma once

#include <cstdint>
#include <optional>

#include "engine/base/scope.h"
#include "engine/task/task.h"

class FrameClock;
class MainThread;
class ServerUtils;
class WallClock;

// The server's clock, by which all that counts time outside a match goes. Until the server has answered for the first
// time it is the device's. The app's scope has it, once the backend's clients are there.
class ServerTimeManager : public Owner {
public:
    explicit ServerTimeManager(Scope& app);

    // Done when the server has been asked, with or without an answer. From the first time on it is asked now and then.
    Task<> Init();

    bool IsKnown() const { return _initialized; }  // Whether the server has told it.
    int64_t GetCurrentTimeStamp() const { return CurrentTimeStampMilliseconds() / 1000; }  // Unix seconds.

    // Seconds that the device's zone is ahead of UTC now.
    int GetZoneOffsetSec() const;

private:
    int64_t CurrentTimeStampMilliseconds() const;
    Task<> SyncServerTime();
    Task<> AskServer();
    Task<> KeepInStep();

    const FrameClock& _clock;
    const WallClock& _calendar;
    MainThread& _mainThread;
    ServerUtils& _server;
    int64_t _millisecondsAtStart;  // What the server's clock showed when the app's real time began.
    bool _initialized = false, _keepsInStep = false;
    std::optional<Task<>> _asking;
};
