#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <vector>

#include "sim/math/fix.h"

class GameTimer;

enum class CoroutineState { Running, Paused, Finished };

// Work of a match that takes several ticks, written as a coroutine. It is not saved. Not used by the game yet.
//
//     FixedCoroutine MapController::UnlockTiles(std::vector<TileIndex> tiles) {  // By value: it outlives the call.
//         for (TileIndex tile : tiles) {
//             Unlock(tile);
//             co_await NextTick();
//         }
//     }
//     _routines.StartCoroutine(UnlockTiles(tiles));
//
// A routine can also await a YieldInstruction or another FixedCoroutine. Copies refer to the same routine.
class [[nodiscard]] FixedCoroutine {
public:
    struct promise_type;

    CoroutineState State() const;

    // A paused routine keeps its position. Neither call has an effect on a finished routine.
    void Pause();
    void Resume();

    // `onComplete` runs once, when the routine ends, fails or is stopped.
    void SetOnComplete(std::function<void()> onComplete);

    // Continues the routine, unless it is paused or still waits. Returns true if it reaches its end.
    bool IsComplete();

    // Stops the routine and its nested routine. A routine that stops itself runs on until its next wait.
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

// Suspends a routine until the tick after `IsComplete` has returned true. `IsComplete` is called once a tick.
struct YieldInstruction {
    std::function<bool()> IsComplete;

    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<FixedCoroutine::promise_type> waiting) const;
    void await_resume() const {}
};

// Steps each running routine once a tick, even in a frozen match.
class FixedCoroutineManager {
public:
    explicit FixedCoroutineManager(const GameTimer& timer) : _timer(timer) {}

    // The first step runs at the next OnFixedUpdate. To keep the result, copy it: later calls invalidate the reference.
    const FixedCoroutine& StartCoroutine(FixedCoroutine routine);
    void StopCoroutine(FixedCoroutine routine) { routine.Complete(); }
    void PauseCoroutine(FixedCoroutine routine) { routine.Pause(); }
    void ResumeCoroutine(FixedCoroutine routine) { routine.Resume(); }

    // For co_await. In seconds of match time, so the wait takes longer while the match is paused.
    YieldInstruction WaitForSeconds(Fix seconds) const;
    YieldInstruction WaitUntil(std::function<bool()> condition) const { return {std::move(condition)}; }

    void OnFixedUpdate();

private:
    const GameTimer& _timer;
    std::vector<FixedCoroutine> _coroutines;
};

struct FixedCoroutine::promise_type {
    Routine* routine = nullptr;
    std::exception_ptr failure;

    FixedCoroutine get_return_object();
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { failure = std::current_exception(); }
};
