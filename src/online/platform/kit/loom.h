#pragma once

#include <exception>
#include <functional>
#include <map>
#include <vector>

#include "engine/base/owner.h"
#include "engine/routine/routines.h"
#include "engine/task/workers.h"

// Not used by the game yet. Runs actions on the main thread or on a worker.
class Loom : public Owner {
public:
    explicit Loom(Scope& app);

    // Runs the action in the next frame, or after `time` seconds of scaled time. Any thread may call it.
    void QueueOnMainThread(std::function<void()> action, float time = 0);

    // Runs the action on a worker thread. Failures are ignored.
    void RunAsync(std::function<void()> action);

    // Stores the routine until StartTask is called. Ignores it if the id already has a routine, even a finished one.
    void AddTask(Routine routine, int id);
    void StartTask(int id);
    void AddTaskAndStart(Routine routine, int id);

    // These functions stop started routines. A stored routine keeps waiting for StartTask.
    void CancelTask(int id);
    void ClearAllTask();

private:
    struct DelayedQueueItem {
        double time;  // When the action is due, in scaled time.
        std::function<void()> action;
    };

    Routine RunDelayedWhenDue();

    MainThread& _mainThread;
    Workers& _workers;
    Routines& _routines;
    const FrameClock& _clock;
    const OwnerRef _life = *this;  // Other threads copy it, because creating an OwnerRef is not thread-safe.
    std::vector<DelayedQueueItem> _delayed;
    std::map<int, Routine> _waiting;
    std::map<int, StartedRoutine> _started;
};

// These functions pass a failure to `onException`, if there is one.
namespace AsyncUtil {

using OnException = std::function<void(std::exception_ptr)>;

// After a failure, returns T(), or throws if there is no `onException`.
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
