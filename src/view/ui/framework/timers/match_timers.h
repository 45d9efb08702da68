#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <optional>
#include <utility>
#include <vector>

#include "engine/base/scope.h"
#include "sim/math/fix.h"

class FrameClock;
class FrameSyncService;
class GameTimer;

// Timers for what the screen shows of a match. They run after the match's ticks, each at most once a frame, even if
// its interval has passed several times.
class MatchTimers {
public:
    using Callback = std::function<void()>;
    static constexpr int Forever = -1;

    explicit MatchTimers(Scope& scene);

    // Calls back every `interval` seconds of match time, or of real time if unscaled.
    int StartTimer(Fix interval, Callback callback, int count = Forever, bool unscaled = false);
    int StartTimer(Fix interval, Callback callback, bool unscaled) {
        return StartTimer(interval, std::move(callback), Forever, unscaled);
    }
    int DelayCall(Fix delay, Callback callback) { return StartTimer(delay, std::move(callback), 1); }
    void RemoveTimerById(int id);

    // A timer that also stops when its caller ends. Does nothing if the caller already has a timer.
    void StartTimer(const Owner& caller, Fix interval, Callback callback, int count = Forever, bool unscaled = false);
    void StartTimer(const Owner& caller, Fix interval, Callback callback, bool unscaled) {
        StartTimer(caller, interval, std::move(callback), Forever, unscaled);
    }
    void RemoveTimerByCaller(const Owner& caller);

    // Refreshes a view now, and then twice a second of real time. Replaces the view's timer.
    void KeepUpToDate(const Owner& view, Callback refresh);

    // When the caller's timer began or last ran; 0 without one.
    Fix GetTimerStartTimeByMono(const Owner& caller) const;

    // Runs `action` once, after the next tick that advances the match, unless the owner ends before.
    void RegisterDelayAction(const Owner& owner, Callback action) {
        _delayActions.push_back({owner, std::move(action)});
    }

    // Called by the code that runs the match, after each update.
    void AfterTicks();

private:
    struct Timer {
        int id;  // -1 if the timer has a `caller`, which identifies it instead.
        std::optional<OwnerRef> caller;
        Fix interval, startTime;
        Callback callback;
        int count;
        bool unscaled;
        bool removing = false;

        bool Runs() const { return !removing && (!caller || caller->Alive()); }
        bool IsOf(const OwnerRef& owner) const { return !removing && caller == owner; }
    };
    struct DelayAction {
        OwnerRef owner;
        Callback action;
    };

    Fix Now(bool unscaled) const;
    void RunTimers();
    void RunDelayActions();

    const GameTimer& _matchClock;
    const FrameSyncService& _frames;
    const FrameClock& _frameClock;
    std::deque<Timer> _timers;  // A timer that runs may start others, so they must not move.
    std::vector<DelayAction> _delayActions;
    int _nextId = 0;
    int64_t _lastFrame;
    Fix _lastTime;
};
