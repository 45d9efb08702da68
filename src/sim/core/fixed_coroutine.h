#pragma once

#include <coroutine>
#include <deque>
#include <exception>
#include <functional>
#include <utility>

#include "sim/core/fix.h"

class GameTimer;
struct FixedCoroutinePromise;

// What a routine of the match can wait for.
class YieldInstruction {
public:
    virtual ~YieldInstruction() = default;

    // Asked once a tick. The routine goes on in the tick after.
    virtual bool IsDone() = 0;

    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<FixedCoroutinePromise> routine);
    void await_resume() const {}
};

// Work of a match that spreads over ticks, written as a coroutine. Nothing saves it.
//
//     FixedCoroutine MapController::UnlockTiles(std::vector<TileIndex> tiles) {  // By value: it outlives the call.
//         for (TileIndex tile : tiles) {
//             Unlock(tile);
//             co_await NextTick();
//         }
//     }
//     match.Need<FixedCoroutineManager>().StartCoroutine(UnlockTiles(tiles));
//
// It may also await WaitForSeconds, WaitUntil and another FixedCoroutine.
class [[nodiscard]] FixedCoroutine : public YieldInstruction {
public:
    using promise_type = FixedCoroutinePromise;

    explicit FixedCoroutine(std::coroutine_handle<promise_type> steps) : _steps(steps) {}
    FixedCoroutine(FixedCoroutine&& other) noexcept : _steps(std::exchange(other._steps, {})) {}
    FixedCoroutine& operator=(FixedCoroutine&& other) noexcept { return std::swap(_steps, other._steps), *this; }
    ~FixedCoroutine() override {
        if (_steps) _steps.destroy();
    }

    // Takes the next step unless the routine waits for something. True when there are no more.
    bool IsDone() override;

private:
    std::coroutine_handle<promise_type> _steps;
};

using NextTick = std::suspend_always;

// Match time, so it lasts through a pause.
class WaitForSeconds : public YieldInstruction {
public:
    WaitForSeconds(const GameTimer& timer, Fix seconds);
    bool IsDone() override;

private:
    const GameTimer& _timer;
    Fix _end;
};

class WaitUntil : public YieldInstruction {
public:
    explicit WaitUntil(std::function<bool()> condition) : _condition(std::move(condition)) {}
    bool IsDone() override { return _condition(); }

private:
    std::function<bool()> _condition;
};

// Steps every running routine once a tick, also while the match stands still.
class FixedCoroutineManager {
public:
    // Takes its first step in the next tick.
    void StartCoroutine(FixedCoroutine routine) { _routines.push_back(std::move(routine)); }

    void OnFixedUpdate();

private:
    std::deque<FixedCoroutine> _routines;  // A running routine may start others, so it must not move.
};

struct FixedCoroutinePromise {
    YieldInstruction* waitingFor = nullptr;
    std::exception_ptr failure;

    FixedCoroutine get_return_object() {
        return FixedCoroutine(std::coroutine_handle<FixedCoroutinePromise>::from_promise(*this));
    }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { failure = std::current_exception(); }
};

inline void YieldInstruction::await_suspend(std::coroutine_handle<FixedCoroutinePromise> routine) {
    routine.promise().waitingFor = this;
}
