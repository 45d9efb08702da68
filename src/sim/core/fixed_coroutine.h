#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <vector>

#include "sim/math/fix.h"

class GameTimer;

enum class CoroutineState { Running, Paused, Finished };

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
// The call creates it paused. It may also await a YieldInstruction and another FixedCoroutine, which it steps itself
// unless that was started. Copies name the same routine.
class [[nodiscard]] FixedCoroutine {
public:
    struct promise_type;

    CoroutineState State() const;

    // It keeps its place, and so does the routine that it awaits. One that is finished stays so.
    void Pause();
    void Resume();

    // Runs once, when the routine has taken its last step, has failed or is stopped.
    void SetOnComplete(std::function<void()> onComplete);

    // Takes the next step if it is running and waits for nothing. True when there are no more.
    bool IsComplete();

    // Ends it where it is, a nested routine first. From within its own step it runs on to the next wait.
    void Complete();

    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<promise_type> outer);
    void await_resume() const {}

private:
    friend class FixedCoroutineManager;
    friend struct YieldInstruction;
    struct Routine;

    explicit FixedCoroutine(std::shared_ptr<Routine> routine) : _routine(std::move(routine)) {}

    std::shared_ptr<Routine> _routine;
};

using NextTick = std::suspend_always;

// Holds a routine back until `IsComplete`, asked once a tick, says so. It goes on in the tick after.
struct YieldInstruction {
    std::function<bool()> IsComplete;

    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<FixedCoroutine::promise_type> waiting) const;
    void await_resume() const {}
};

// Steps every running routine once a tick, also while the match is frozen. One that fails is logged and ends alone.
class FixedCoroutineManager {
public:
    explicit FixedCoroutineManager(const GameTimer& timer) : _timer(timer) {}

    // Takes its first step in the next tick. To stop or pause it, keep a copy of the result.
    const FixedCoroutine& StartCoroutine(FixedCoroutine routine);
    void StopCoroutine(FixedCoroutine routine) { routine.Complete(); }
    void PauseCoroutine(FixedCoroutine routine) { routine.Pause(); }
    void ResumeCoroutine(FixedCoroutine routine) { routine.Resume(); }

    // For co_await. Seconds of match time, so a pause makes them longer.
    YieldInstruction WaitForSeconds(Fix seconds) const;
    YieldInstruction WaitUntil(std::function<bool()> condition) const { return {std::move(condition)}; }

    void OnFixedUpdate();

private:
    const GameTimer& _timer;
    std::vector<FixedCoroutine> _coroutines;  // In the order in which they were started.
};

struct FixedCoroutine::promise_type {
    Routine* routine = nullptr;  // It owns the coroutine.
    std::exception_ptr failure;

    FixedCoroutine get_return_object();
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { failure = std::current_exception(); }
};
