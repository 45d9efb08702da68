#pragma once

#include <stdexcept>
#include <vector>

#include "engine/base/result.h"
#include "engine/task/main_thread.h"

// Ways of waiting for more than one task, or for more than one attempt.

// All answers in the order of the tasks, or the first error.
template <typename T>
Task<std::vector<T>> AllOf(std::vector<Task<T>> tasks) {
    std::vector<T> answers;
    for (Task<T>& task : tasks) answers.push_back(co_await std::move(task));
    co_return answers;
}
Task<> AllOf(std::vector<Task<>> tasks);

// `co_await AnyOf(one, other)` waits for the first to be done. Answers and errors stay with the tasks.
template <typename... Tasks>
TaskWait<sizeof...(Tasks)> AnyOf(const Tasks&... tasks) {
    return {{tasks._answer...}};
}

struct TimeOutError : std::runtime_error {
    TimeOutError() : std::runtime_error("no answer in time") {}
};

// The task's answer, or a TimeOutError after so many seconds of real time. The work itself goes on.
template <typename T>
Task<T> TimeOut(MainThread& mainThread, double seconds, Task<T> task) {
    co_await AnyOf(task, mainThread.Delay(seconds));
    if (!task.Done()) throw TimeOutError();
    co_return co_await std::move(task);
}

// Starts a task again, some seconds after it has failed, until it succeeds or its last attempt has failed too.
// `start` is called until the owner ends.
template <typename Start>
std::invoke_result_t<Start&> Retry(const Owner&, MainThread& mainThread, int attempts, double pause, Start start) {
    while (--attempts > 0) {
        try {
            co_return co_await start();
        } catch (...) {  // The last attempt tells.
        }
        co_await mainThread.Delay(pause);
    }
    co_return co_await start();
}

// The task's answer as a result, whose error is an exception of type E. All others still fail the task.
template <typename E, typename T>
Task<Result<T, E>> FromHttpRequest(Task<T> request) {
    try {
        co_return Result<T, E>::Ok(co_await std::move(request));
    } catch (const E& error) {
        co_return Result<T, E>::Err(error);
    }
}
