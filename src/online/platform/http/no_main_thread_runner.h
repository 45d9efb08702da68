#pragma once

#include <future>
#include <memory>
#include <thread>
#include <type_traits>

#include "engine/task/main_thread.h"

// Runs blocking jobs one after another on its own thread. A job must own everything that it uses.
class NoMainThreadRunner {
public:
    explicit NoMainThreadRunner(MainThread& mainThread);
    ~NoMainThreadRunner() { Dispose(); }
    NoMainThreadRunner(const NoMainThreadRunner&) = delete;
    NoMainThreadRunner& operator=(const NoMainThreadRunner&) = delete;

    // Starts the thread, at most once. Jobs wait until then.
    void Init();

    // Returns the job's result, or throws its error, on the main thread.
    template <typename Job>
    Task<std::invoke_result_t<Job>> RunAsync(Job job) {
        std::packaged_task<std::invoke_result_t<Job>()> work(std::move(job));
        auto answer = work.get_future();
        const HandOver done = Queue(std::packaged_task<void()>(std::move(work)));
        co_await done;
        co_return answer.get();
    }

    // Ends the thread for good and drops the waiting jobs. Waits for a running job.
    void Stop();

    // Like Stop, but does not wait for a running job.
    void Dispose();

private:
    struct Shared;  // Shared with the thread, which may outlive the runner.

    HandOver Queue(std::packaged_task<void()> job);
    static void Work(std::shared_ptr<Shared> shared);

    std::shared_ptr<Shared> _shared;
    std::thread _thread;
};
