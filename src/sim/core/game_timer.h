#pragma once

#include <deque>
#include <functional>
#include <set>

#include "sim/core/cues.h"
#include "sim/core/match_setup.h"
#include "sim/math/mathd.h"
#include "sim/save/model_basic.h"

struct OnGamingPauseStateChangedArg {
    bool pause = false;
};
struct ON_GAMING_PAUSE_STATE_CHANGED : EventWith<OnGamingPauseStateChangedArg> {};  // A cue for the screen.

struct GameTimerDao {
    Fix ticks;
    float _real_ticks = 0;
    RECORD(GameTimerDao, ticks, _real_ticks)
};

// Whether this step completes an interval of match time.
constexpr bool IsIntervalFull(Fix interval, Fix now, Fix step) {
    const int64_t length = std::max<int64_t>(1, interval.Raw());
    return now.Raw() / length != (now - step).Raw() / length;
}

// The match clock. Only the tick advances it, so it shows the same time on every player's device.
class GameTimer : public ModelBasic<GameTimerDao> {
public:
    explicit GameTimer(Scope& match);

    // In seconds. 200 ticks are slightly less than 20 s, so an action that is due after 20 s runs in tick 201.
    Fix CurrentTime() const { return _dao.ticks; }

    // How long the run has been played, in real seconds. Frozen and held time does not count. Rules must not use it.
    float GetCurrentRealTime() const { return _dao._real_ticks; }

    // Sets the time, unless `time` is earlier than now.
    void SkipToTime(Fix time) { _dao.ticks = Mathd::Max(_dao.ticks, time); }

    // Runs `action` every `interval` until `owner` ends. Ignored if the owner already has such a timer.
    void StartTimer(const Owner& owner, Fix interval, std::function<void()> action);
    void StopTimer(const Owner& owner);

    // Runs `action` once after `delay`, unless `owner` ends first.
    void DelayCall(const Owner& owner, Fix delay, std::function<void()> action);

    // A frozen match applies commands, but its time does not advance. In a room, time always advances.
    void SetTimeFreeze(bool freeze) { _freeze = freeze; }
    bool TimeFreeze() const { return _freeze; }

    // NextStep returns 0 while any `holder` has set `held`. Call this between ticks.
    // Has no effect in a room.
    void SetHeld(const void* holder, bool held);
    bool IsHeld() const { return !_holders.empty(); }

    // The chosen speed: 1 is normal.
    void SetTimeScale(int timeScale) { _timeScale = timeScale; }
    int TimeScale() const { return _timeScale; }

    // Slows the match down, but less if `forBuilding` is true. A match that is already paused keeps its speed. Has no
    // effect in a room. Each call needs its own UnlockPause.
    void LockPause(bool forBuilding = false) { SetPause(_pauseLocks + 1, _pausedByPlayer, forBuilding); }
    void UnlockPause() { SetPause(_pauseLocks - 1, _pausedByPlayer); }

    // The pause button. It is independent of the locks.
    void Pause() { SetPause(_pauseLocks, true); }
    void Resume() { SetPause(_pauseLocks, false); }
    bool IsPausedByPlayer() const { return _pausedByPlayer; }
    bool IsPause() const { return _pausedByPlayer || _pauseLocks > 0; }

    // How far a new tick advances the match time. In a room, always a full tick. Replays use recorded steps instead.
    Fix NextStep() const;
    Fix LastStep() const { return _lastStep; }
    void OnFixedUpdate(Fix step);
    void AddRealTime(double seconds);

private:
    struct Timer {
        OwnerRef owner;
        Fix interval;
        Fix startTime;
        std::function<void()> action;
        bool repeats;
        bool removing = false;
    };

    void OnSyncSave() override;
    void SetPause(int locks, bool byPlayer, bool forBuilding = false);
    Timer* FindRepeating(const Owner& owner);

    const MatchSetup& _setup;
    Cues& _cues;
    Fix _lastStep;
    std::deque<Timer> _timers;  // A deque, because a running timer may start others and must not move.
    int _timeScale = 1;
    int _pauseLocks = 0;
    bool _pausedByPlayer = false;
    bool _pauseForBuilding = false;
    bool _freeze = false;
    std::set<const void*> _holders;
};
