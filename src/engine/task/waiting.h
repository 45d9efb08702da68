#pragma once

#include <stdexcept>
#include <vector>

#include "engine/base/result.h"
#include "engine/task/main_thread.h"

// Waits for each task in turn, and returns all answers. Throws the first error that it meets.
template <typename T>
Task<std::vector<T>> AllOf(std::vector<Task<T>> tasks) {
    std::vector<T> answers;
    for (Task<T>& task : tasks) answers.push_back(co_await std::move(task));
    co_return answers;
}
Task<> AllOf(std::vector<Task<>> tasks);

// Waits until one of the tasks is done, without taking its answer.
template <typename... Tasks>
TaskWait<sizeof...(Tasks)> AnyOf(const Tasks&... tasks) {
    return {{tasks._answer...}};
}

struct TimeOutError : std::runtime_error {
    TimeOutError() : std::runtime_error("no answer in time") {}
};

// The task's answer, or a TimeOutError after `seconds` of real time. The task itself goes on.
template <typename T>
Task<T> TimeOut(MainThread& mainThread, double seconds, Task<T> task) {
    co_await AnyOf(task, mainThread.Delay(seconds));
    if (!task.Done()) throw TimeOutError();
    co_return co_await std::move(task);
}

// Tries a task up to `attempts` times, and waits `pause` seconds between two attempts.
template <typename Start>
std::invoke_result_t<Start&> Retry(const Owner&, MainThread& mainThread, int attempts, double pause, Start start) {
    while (--attempts > 0) {
        try {
            co_return co_await start();
        } catch (...) {  // Only the last attempt's error is reported.
        }
        co_await mainThread.Delay(pause);
    }
    co_return co_await start();
}

// Turns a task's exception of type E into the error of a result.
template <typename E, typename T>
Task<Result<T, E>> FromHttpRequest(Task<T> request) {
    try {
        co_return Result<T, E>::Ok(co_await std::move(request));
    } catch (const E& error) {
        co_return Result<T, E>::Err(error);
    }
}
