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
struct ON_GAMING_PAUSE_STATE_CHANGED : EventWith<OnGamingPauseStateChangedArg> {};  // A cue.

struct GameTimerDao {
    Fix ticks;
    float _real_ticks = 0;
    RECORD(GameTimerDao, ticks, _real_ticks)
};

// Whether another interval of match time is full with this step. What is due by it needs no state, and keeps its rhythm
// in a loaded run.
constexpr bool IsIntervalFull(Fix interval, Fix now, Fix step) {
    const int64_t length = std::max<int64_t>(1, interval.Raw());
    return now.Raw() / length != (now - step).Raw() / length;
}

// The match clock. Only the tick advances it, so it shows the same time on every player's device.
class GameTimer : public ModelBasic<GameTimerDao> {
public:
    explicit GameTimer(Scope& match);

    // In seconds. 200 ticks stay just short of 20: what is due every 20 s comes with the 201st.
    Fix CurrentTime() const { return _dao.ticks; }

    // How long the run has been played, by the player's own clock. To show, never for a rule.
    float GetCurrentRealTime() const { return _dao._real_ticks; }

    // Only forward.
    void SkipToTime(Fix time) { _dao.ticks = Mathd::Max(_dao.ticks, time); }

    // Runs `action` every `interval` of match time until `owner` ends. One timer an owner: a second is ignored.
    void StartTimer(const Owner& owner, Fix interval, std::function<void()> action);
    void StopTimer(const Owner& owner);

    // Runs `action` once, unless `owner` ends before. An owner may wait for many.
    void DelayCall(const Owner& owner, Fix delay, std::function<void()> action);

    // A frozen match applies commands, but its time stands still: a new town waits for its headquarters' repair.
    void SetTimeFreeze(bool freeze) { _freeze = freeze; }
    bool TimeFreeze() const { return _freeze; }

    // Between ticks. The time stands still while anyone holds it: a guide who speaks, or the settings. Not with others.
    void SetHeld(const void* holder, bool held);
    bool IsHeld() const { return !_holders.empty(); }

    // The speed that the player chose: 1 is normal.
    void SetTimeScale(int timeScale) { _timeScale = timeScale; }
    int TimeScale() const { return _timeScale; }

    // Counted: the match slows to a tenth while anyone holds the lock; to three tenths when the first one took it to
    // place a building in peace.
    void LockPause(bool forBuilding = false) { SetPause(_pauseLocks + 1, _pausedByPlayer, forBuilding); }
    void UnlockPause() { SetPause(_pauseLocks - 1, _pausedByPlayer); }

    // The pause button. It neither takes a lock nor frees one: a panel that closes leaves the player's pause alone.
    void Pause() { SetPause(_pauseLocks, true); }
    void Resume() { SetPause(_pauseLocks, false); }
    bool IsPausedByPlayer() const { return _pausedByPlayer; }
    bool IsPause() const { return _pausedByPlayer || _pauseLocks > 0; }

    // For the tick: how far the next one advances, and the advance itself, which also runs the timers that are due.
    // With others, none of the above has an effect.
    Fix NextStep() const;
    Fix LastStep() const { return _lastStep; }  // How far the last tick did.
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
    std::deque<Timer> _timers;  // A timer that runs may start others, so they must not move.
    int _timeScale = 1;
    int _pauseLocks = 0;
    bool _pausedByPlayer = false;
    bool _pauseForBuilding = false;
    bool _freeze = false;
    std::set<const void*> _holders;
};
