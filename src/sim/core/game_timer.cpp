#include "sim/core/game_timer.h"

#include <algorithm>

#include "engine/base/guarded.h"

namespace {

constexpr Fix PauseTimeScale(0.1);
constexpr Fix BuildingPauseTimeScale(0.3);

}  // namespace

GameTimer::GameTimer(Scope& match)
    : ModelBasic(match, "save.json", "game_timer"), _setup(match.Need<MatchSetup>()), _cues(match.Need<Cues>()) {
    if (!_setup.predefinedSave || !_setup.predefinedSave->TimerPredefineData) return;
    const TimerPredefine& predefined = *_setup.predefinedSave->TimerPredefineData;
    _dao = {predefined.Ticks, predefined.RealTicks};
}

void GameTimer::StartTimer(const Owner& owner, Fix interval, std::function<void()> action) {
    if (FindRepeating(owner)) return;
    _timers.push_back({owner, interval, CurrentTime(), std::move(action), true});
}

void GameTimer::StopTimer(const Owner& owner) {
    if (Timer* timer = FindRepeating(owner)) timer->removing = true;
}

void GameTimer::DelayCall(const Owner& owner, Fix delay, std::function<void()> action) {
    _timers.push_back({owner, delay, CurrentTime(), std::move(action), false});
}

void GameTimer::SetHeld(const void* holder, bool held) {
    if (held && !_setup.IsPlayedInRoom())
        _holders.insert(holder);
    else
        _holders.erase(holder);
}

Fix GameTimer::NextStep() const {
    if (_setup.IsPlayedInRoom()) return Fix::PointOne;
    if (_freeze || IsHeld()) return Fix::Zero;
    if (!IsPause()) return Fix::PointOne * Fix(_timeScale);
    return Fix::PointOne * (_pauseForBuilding && !_pausedByPlayer ? BuildingPauseTimeScale : PauseTimeScale);
}

void GameTimer::OnFixedUpdate(Fix step) {
    _dao.ticks += step;
    _lastStep = step;
    std::erase_if(_timers, [](const Timer& timer) { return timer.removing || !timer.owner.Alive(); });

    const size_t count = _timers.size();
    for (size_t place = 0; place < count; ++place) {
        Timer& timer = _timers[place];
        if (timer.removing || !timer.owner.Alive() || timer.startTime + timer.interval > CurrentTime()) continue;
        timer.startTime = CurrentTime();
        timer.removing = !timer.repeats;
        Guarded(typeid(GameTimer), timer.action);
    }
}

void GameTimer::AddRealTime(double seconds) {
    if (NextStep() > Fix::Zero) _dao._real_ticks += float(seconds);
}

void GameTimer::OnSyncSave() {
    MarkDirtyData();
    ModelBasic::OnSyncSave();
}

void GameTimer::SetPause(int locks, bool byPlayer, bool forBuilding) {
    if (_setup.IsPlayedInRoom()) return;
    const bool wasPause = IsPause();
    _pauseLocks = std::max(locks, 0);
    _pausedByPlayer = byPlayer;
    if (IsPause() == wasPause) return;
    _pauseForBuilding = forBuilding;
    _cues.Tell<ON_GAMING_PAUSE_STATE_CHANGED>({IsPause()});
}

GameTimer::Timer* GameTimer::FindRepeating(const Owner& owner) {
    const OwnerRef wanted = owner;
    const auto timer =
        std::ranges::find_if(_timers, [&](const Timer& known) { return known.repeats && known.owner == wanted; });
    return timer == _timers.end() ? nullptr : &*timer;
}
