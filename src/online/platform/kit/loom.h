#pragma once

#include <exception>
#include <functional>
#include <map>
#include <vector>

#include "engine/base/owner.h"
#include "engine/routine/routines.h"
#include "engine/task/workers.h"

// Not used by the game yet.
// Actions for the main thread and the workers, and routines by number, for code that has no task to await.
class Loom : public Owner {
public:
    explicit Loom(Scope& app);

    // In the next frame, or in the first after so many seconds of scaled time; in the order of the calls. One that
    // fails is logged. Callable from every thread.
    void QueueOnMainThread(std::function<void()> action, float time = 0);

    // On one of the eight workers. A failure is not reported.
    void RunAsync(std::function<void()> action);

    // An id keeps the first routine that it was given. One that was started runs on, and is not started again.
    void AddTask(Routine routine, int id);
    void StartTask(int id);
    void AddTaskAndStart(Routine routine, int id);

    // Both leave those that were never started.
    void CancelTask(int id);
    void ClearAllTask();

private:
    struct DelayedQueueItem {
        double time;  // When it is due, in scaled time.
        std::function<void()> action;
    };

    Routine RunDelayedWhenDue();

    MainThread& _mainThread;
    Workers& _workers;
    Routines& _routines;
    const FrameClock& _clock;
    const OwnerRef _life = *this;  // For other threads, which must not make one.
    std::vector<DelayedQueueItem> _delayed;
    std::map<int, Routine> _waiting;
    std::map<int, StartedRoutine> _started;
};

// A task goes on in the main thread by itself. These hand its failure to a callback; without one it is the task's.
namespace AsyncUtil {

using OnException = std::function<void(std::exception_ptr)>;

// The answer is the type's default after a failure.
template <typename T>
Task<T> RunAndReturnMainThread(Task<T> task, OnException onException = {}) {
    try {
        co_return co_await std::move(task);
    } catch (...) {
        if (!onException) throw;
        onException(std::current_exception());
    }
    co_return T();
}

template <typename T>
void SafeFireAndForget(Task<T> task, OnException onException = {}) {
    RunAndReturnMainThread(std::move(task), std::move(onException));
}

}  // namespace AsyncUtil
