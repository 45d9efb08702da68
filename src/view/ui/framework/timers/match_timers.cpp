#include "view/ui/framework/timers/match_timers.h"

#include <algorithm>
#include <utility>

#include "engine/base/guarded.h"
#include "engine/time/frame_clock.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/core/game_timer.h"
#include "sim/match/match_view.h"

MatchTimers::MatchTimers(Scope& scene)
    : _matchClock(scene.Need<MatchView>().Read<GameTimer>()),
      _frames(scene.Need<MatchView>().Read<FrameSyncService>()),
      _frameClock(scene.Need<FrameClock>()),
      _lastFrame(_frames.CurrentFrameIndex()),
      _lastTime(_matchClock.CurrentTime()) {}

int MatchTimers::StartTimer(Fix interval, Callback callback, int count, bool unscaled) {
    if (!callback) return -1;
    _timers.push_back({_nextId, {}, interval, Now(unscaled), std::move(callback), count, unscaled});
    return _nextId++;
}

void MatchTimers::RemoveTimerById(int id) {
    for (Timer& timer : _timers) timer.removing |= !timer.caller && timer.id == id;
}

void MatchTimers::StartTimer(const Owner& caller, Fix interval, Callback callback, int count, bool unscaled) {
    if (!callback || std::ranges::any_of(_timers, [&](const Timer& timer) { return timer.IsOf(caller); })) return;
    _timers.push_back({-1, OwnerRef(caller), interval, Now(unscaled), std::move(callback), count, unscaled});
}

void MatchTimers::RemoveTimerByCaller(const Owner& caller) {
    for (Timer& timer : _timers) timer.removing |= timer.IsOf(caller);
}

void MatchTimers::KeepUpToDate(const Owner& view, Callback refresh) {
    constexpr bool Unscaled = true;
    refresh();
    RemoveTimerByCaller(view);
    StartTimer(view, Fix::Half, std::move(refresh), Unscaled);
}

Fix MatchTimers::GetTimerStartTimeByMono(const Owner& caller) const {
    const auto own = std::ranges::find_if(_timers, [&](const Timer& timer) { return timer.IsOf(caller); });
    return own == _timers.end() ? Fix::Zero : own->startTime;
}

void MatchTimers::AfterTicks() {
    const int64_t frame = _frames.CurrentFrameIndex();
    if (std::exchange(_lastFrame, frame) == frame) return;
    RunTimers();
    const Fix now = _matchClock.CurrentTime();
    if (std::exchange(_lastTime, now) < now) RunDelayActions();
}

Fix MatchTimers::Now(bool unscaled) const {
    return unscaled ? Fix(_frameClock.UnscaledTime()) : _matchClock.CurrentTime();
}

void MatchTimers::RunTimers() {
    std::erase_if(_timers, [](const Timer& timer) { return !timer.Runs(); });
    for (size_t place = 0, count = _timers.size(); place < count; ++place) {
        Timer& timer = _timers[place];
        const Fix now = Now(timer.unscaled);
        if (!timer.Runs() || timer.startTime + timer.interval > now) continue;
        timer.startTime = now;
        if (timer.count > 0) --timer.count;
        timer.removing = timer.count == 0;
        Guarded(typeid(MatchTimers), timer.callback);
    }
}

void MatchTimers::RunDelayActions() {
    for (const DelayAction& delayed : std::exchange(_delayActions, {})) {
        if (delayed.owner.Alive()) Guarded(typeid(MatchTimers), delayed.action);
    }
}
