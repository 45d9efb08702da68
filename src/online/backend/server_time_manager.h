#pragma once

#include <cstdint>
#include <optional>

#include "engine/base/scope.h"
#include "engine/task/task.h"

class FrameClock;
class MainThread;
class ServerUtils;
class WallClock;

// The server's clock, used for all times outside matches. Until the server's first answer it shows the device's time.
// The app's scope has it as soon as the backend's clients are there.
class ServerTimeManager : public Owner {
public:
    explicit ServerTimeManager(Scope& app);

    // Completes when the request for the time has ended, even without an answer. Also starts regular requests.
    Task<> Init();

    bool IsKnown() const { return _initialized; }  // False until the server's first answer.
    int64_t GetCurrentTimeStamp() const { return CurrentTimeStampMilliseconds() / 1000; }  // Unix seconds.

    // How far the device's time zone is ahead of UTC now, in seconds.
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
    int64_t _millisecondsAtStart;  // The server's time when the app started.
    bool _initialized = false, _keepsInStep = false;
    std::optional<Task<>> _asking;
};
