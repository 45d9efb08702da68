#pragma once

#include <future>
#include <memory>
#include <thread>
#include <type_traits>

#include "engine/task/main_thread.h"

// One thread for calls into the platform that block, one after another. Unlike Workers it does not hold up the app's
// end: a job that still runs then is left to itself, so it must own all that it touches.
class NoMainThreadRunner {
public:
    explicit NoMainThreadRunner(MainThread& mainThread);
    ~NoMainThreadRunner() { Dispose(); }
    NoMainThreadRunner(const NoMainThreadRunner&) = delete;
    NoMainThreadRunner& operator=(const NoMainThreadRunner&) = delete;

    // Starts the thread, once. Jobs wait until then.
    void Init();

    // The job's value or its error, on the main thread.
    template <typename Job>
    Task<std::invoke_result_t<Job>> RunAsync(Job job) {
        std::packaged_task<std::invoke_result_t<Job>()> work(std::move(job));
        auto answer = work.get_future();
        const HandOver done = Queue(std::packaged_task<void()>(std::move(work)));
        co_await done;
        co_return answer.get();
    }

    // Both end the thread for good, and jobs that wait are never run. Only Stop waits for one that runs.
    void Stop();
    void Dispose();

private:
    struct Shared;  // With the thread, which may outlive the runner.

    HandOver Queue(std::packaged_task<void()> job);
    static void Work(std::shared_ptr<Shared> shared);

    std::shared_ptr<Shared> _shared;
    std::thread _thread;
};
