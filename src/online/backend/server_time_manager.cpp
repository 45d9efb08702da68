#include "online/backend/server_time_manager.h"

#include <utility>

#include "engine/task/main_thread.h"
#include "engine/time/frame_clock.h"
#include "engine/time/wall_clock.h"
#include "online/backend/server_utils.h"

namespace {

int64_t MillisecondsSinceStart(const FrameClock& clock) { return int64_t(clock.RealTime() * 1000); }

}  // namespace

ServerTimeManager::ServerTimeManager(Scope& app)
    : _clock(app.Need<FrameClock>()),
      _calendar(app.Get<WallClock>()),
      _mainThread(app.Need<MainThread>()),
      _server(app.Get<ServerUtils>()),
      _millisecondsAtStart(_calendar.UtcNow().UnixMilliseconds() - MillisecondsSinceStart(_clock)) {}

Task<> ServerTimeManager::Init() {
    if (!std::exchange(_keepsInStep, true)) KeepInStep();
    return SyncServerTime();
}

int64_t ServerTimeManager::CurrentTimeStampMilliseconds() const {
    return _millisecondsAtStart + MillisecondsSinceStart(_clock);
}

int ServerTimeManager::GetZoneOffsetSec() const {
    return int(std::chrono::duration_cast<std::chrono::seconds>(_calendar.Now().offset).count());
}

// Sends one request at a time. Calls during a request wait for it.
Task<> ServerTimeManager::SyncServerTime() {
    if (!_asking || _asking->Done()) _asking = AskServer();
    return *_asking;
}

Task<> ServerTimeManager::AskServer() {
    constexpr int64_t LeastSetBack = 5 * 60 * 1000;  // In milliseconds. Late replies look like smaller changes.
    const auto [isServers, milliseconds] = co_await _server.GetCurrentTimeStampMillisecond();
    if (!isServers) co_return;
    const int64_t before = std::exchange(_millisecondsAtStart, milliseconds - MillisecondsSinceStart(_clock));
    if (std::exchange(_initialized, true) && _millisecondsAtStart < before - LeastSetBack) OnSetBack.Raise();
}

Task<> ServerTimeManager::KeepInStep() {
    while (true) {
        co_await _mainThread.Delay(_initialized ? 60 : 1);
        co_await SyncServerTime();
    }
}
