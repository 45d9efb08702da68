#pragma once

#include <cstdint>
#include <optional>

#include "engine/base/scope.h"
#include "engine/task/event.h"
#include "engine/task/task.h"

class FrameClock;
class MainThread;
class ServerUtils;
class WallClock;

// The server's clock. Before the server's first answer, it shows the device's time.
class ServerTimeManager : public Owner {
public:
    explicit ServerTimeManager(Scope& app);

    // Asks the server for the time, now and regularly. Completes when the first request has ended.
    Task<> Init();

    bool IsKnown() const { return _initialized; }  // False until the server's first answer.
    int64_t GetCurrentTimeStamp() const { return CurrentTimeStampMilliseconds() / 1000; }  // Unix seconds.

    // How far the device's time zone is ahead of UTC now, in seconds.
    int GetZoneOffsetSec() const;

    // The server's clock was set back by minutes or more. Times that the game has fetched may now be in the future.
    Event<> OnSetBack;

private:
    int64_t CurrentTimeStampMilliseconds() const;
    Task<> SyncServerTime();
    Task<> AskServer();
    Task<> KeepInStep();

    const FrameClock& _clock;
    const WallClock& _calendar;
    MainThread& _mainThread;
    ServerUtils& _server;
    int64_t _millisecondsAtStart;  // The server's time when the app started.
    bool _initialized = false, _keepsInStep = false;
    std::optional<Task<>> _asking;
};
