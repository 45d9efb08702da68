#pragma once

#include <coroutine>
#include <deque>
#include <exception>
#include <functional>
#include <utility>

#include "sim/math/fix.h"

class GameTimer;

// Work of a match that spreads over ticks, written as a coroutine. Nothing saves it.
//
//     FixedCoroutine MapController::UnlockTiles(std::vector<TileIndex> tiles) {  // By value: it outlives the call.
//         for (TileIndex tile : tiles) {
//             Unlock(tile);
//             co_await NextTick();
//         }
//     }
//     _routines.StartCoroutine(UnlockTiles(tiles));
//
// It may also await what the FixedCoroutineManager has to wait for, and another FixedCoroutine.
class [[nodiscard]] FixedCoroutine {
public:
    struct promise_type;

    FixedCoroutine(FixedCoroutine&& other) noexcept : _steps(std::exchange(other._steps, {})) {}
    FixedCoroutine& operator=(FixedCoroutine&& other) noexcept { return std::swap(_steps, other._steps), *this; }
    ~FixedCoroutine() {
        if (_steps) _steps.destroy();
    }

    // Takes the next step, unless it waits for something. True when there are no more.
    bool Step();

    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<promise_type> outer);
    void await_resume() const {}

private:
    explicit FixedCoroutine(std::coroutine_handle<promise_type> steps) : _steps(steps) {}

    std::coroutine_handle<promise_type> _steps;
};

using NextTick = std::suspend_always;

// Holds a routine back until `isOver`, asked once a tick, says so. It goes on in the tick after.
struct TickWait {
    std::function<bool()> isOver;

    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<FixedCoroutine::promise_type> routine);
    void await_resume() const {}
};

// Steps every running routine once a tick, also while the match is frozen.
class FixedCoroutineManager {
public:
    explicit FixedCoroutineManager(const GameTimer& timer) : _timer(timer) {}

    // Takes its first step in the next tick.
    void StartCoroutine(FixedCoroutine routine) { _routines.push_back(std::move(routine)); }

    // For co_await. Seconds of match time, so a pause makes them longer.
    TickWait WaitForSeconds(Fix seconds) const;
    TickWait WaitUntil(std::function<bool()> condition) const { return {std::move(condition)}; }

    void OnFixedUpdate();

private:
    const GameTimer& _timer;
    std::deque<FixedCoroutine> _routines;  // A running routine may start others, so it must not move.
};

struct FixedCoroutine::promise_type {
    std::function<bool()> isOver;  // Of what it waits for; none: it goes on with the next tick.
    std::exception_ptr failure;

    FixedCoroutine get_return_object() {
        return FixedCoroutine(std::coroutine_handle<promise_type>::from_promise(*this));
    }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { failure = std::current_exception(); }
};
