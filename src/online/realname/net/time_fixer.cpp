/*
 * Estimates the server's time by adding the frame clock's progress to the last answer. Start sends
 * the first request and launches KeepFixed, which asks again after an interval, or earlier if the
 * device's clock and the frame clock drift apart. A failed request leaves the previous answer in
 * use.
 */
#include "online/realname/net/time_fixer.h"

#include <fmt/format.h>

#include <chrono>

#include "engine/base/scope.h"
#include "engine/task/main_thread.h"
#include "engine/time/frame_clock.h"
#include "engine/time/wall_clock.h"
#include "online/platform/kit/log/log_helper.h"
#include "online/realname/net/base_api.h"
#include "online/services/service_settings.h"

namespace {

TimeSpan SpanOfSeconds(double seconds) {
    return std::chrono::duration_cast<TimeSpan>(std::chrono::duration<double>(seconds));
}

}  // namespace

TimeFixer::TimeFixer(Scope& app)
    : _app(app), _device(app.Get<WallClock>()), _frames(app.Need<FrameClock>()), _log(app.Get<KitLog>()) {}

DateTimeOffset TimeFixer::Time() const {
    return _answer ? _device.InZone(_answer->netTime + SinceAnswer()) : _device.Now();
}

bool TimeFixer::IsProven() const { return _answer && !_app.Need<ServiceSettings>().IsEmbedded(); }

Task<bool> TimeFixer::Start() {
    // Later calls share the first task, so there is one loop. The task must be stored before
    // KeepFixed runs, because KeepFixed awaits it.
    if (!_firstAnswer) {
        _firstAnswer = GetNetTime();
        KeepFixed();
    }
    return *_firstAnswer;
}

Task<> TimeFixer::KeepFixed() {
    bool succeeded = co_await *_firstAnswer;
    for (;;) {
        const double next = _frames.RealTime() + (succeeded ? FixLocalTimeIntervalSecond : AfterAFailure);
        do {
            co_await _app.Need<MainThread>().Delay(1);
        } while (_frames.RealTime() < next && !(succeeded && HasJumped()));
        succeeded = co_await GetNetTime();
    }
}

Task<bool> TimeFixer::GetNetTime() {
    const DateTimeOffset localStart = _device.UtcNow();
    const double start = _frames.RealTime();
    const BaseApi::Failed unheard;
    std::optional<DateTimeOffset> time;
    try {
        time = co_await _app.Get<BaseApi>().GetNetTimeByLoginSvr(unheard, 2);
    } catch (const std::exception& error) {
        _log.Log(fmt::format("Reflesh NetTime fail: {}", error.what()));
    }
    _log.Log(fmt::format("Reflesh NetTime result {}  {} ", time.has_value(), time.value_or(_device.Now()).ToString()));
    // Computes the device's time instead of reading its clock. If the machine has slept during the request, HasJumped
    // notices the difference, and the time is fetched again.
    const double end = _frames.RealTime();
    if (time) _answer = Answer{*time, localStart + SpanOfSeconds(end - start), end};
    co_return time.has_value();
}

TimeSpan TimeFixer::SinceAnswer() const { return SpanOfSeconds(_frames.RealTime() - _answer->realTime); }

bool TimeFixer::HasJumped() const {
    // If the frame clock has advanced 60 seconds since the answer and the device's clock 70,
    // `ahead` is 10 seconds, which counts as a jump. Setting the clock back gives a negative
    // value.
    const TimeSpan ahead = _device.UtcNow() - _answer->localTime - SinceAnswer();
    return ahead > std::chrono::seconds(5) || ahead < -std::chrono::seconds(5);
}
