#include "online/platform/http/no_main_thread_runner.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <utility>

struct NoMainThreadRunner::Shared {
    struct Job {
        std::packaged_task<void()> work;
        std::coroutine_handle<> waiting;
    };

    const HandOver toMainThread;
    std::mutex mutex;  // Guards everything below.
    std::condition_variable changed;
    std::deque<Job> jobs;
    std::coroutine_handle<> waitingForRunningJob;
    bool stopped = false;
};

NoMainThreadRunner::NoMainThreadRunner(MainThread& mainThread) : _shared(new Shared{mainThread.Return()}) {}

void NoMainThreadRunner::Init() {
    if (!_thread.joinable() && !_shared->stopped) _thread = std::thread(Work, _shared);
}

void NoMainThreadRunner::Stop() {
    {
        std::lock_guard lock(_shared->mutex);
        _shared->stopped = true;
    }
    _shared->changed.notify_one();
    if (_thread.joinable()) _thread.join();
}

void NoMainThreadRunner::Dispose() {
    std::unique_lock lock(_shared->mutex);
    _shared->stopped = true;
    const std::coroutine_handle<> running = std::exchange(_shared->waitingForRunningJob, nullptr);
    const std::deque<Shared::Job> jobs = std::exchange(_shared->jobs, {});
    lock.unlock();

    if (running) {
        _thread.detach();
        running.destroy();
    }
    Stop();
    for (const Shared::Job& job : jobs) job.waiting.destroy();
}

HandOver NoMainThreadRunner::Queue(std::packaged_task<void()> job) {
    const auto work = std::make_shared<std::packaged_task<void()>>(std::move(job));
    return HandOver([shared = _shared.get(), work](std::coroutine_handle<> waiting) {
        std::lock_guard lock(shared->mutex);
        shared->jobs.push_back({std::move(*work), waiting});
        shared->changed.notify_one();
    });
}

void NoMainThreadRunner::Work(std::shared_ptr<Shared> shared) {
    std::unique_lock lock(shared->mutex);
    for (;;) {
        shared->changed.wait(lock, [&] { return shared->stopped || !shared->jobs.empty(); });
        if (shared->stopped) return;
        Shared::Job job = std::move(shared->jobs.front());
        shared->jobs.pop_front();
        shared->waitingForRunningJob = job.waiting;

        lock.unlock();
        job.work();
        lock.lock();

        // After Dispose, no coroutine waits for the job, and the main thread may be gone.
        if (std::exchange(shared->waitingForRunningJob, nullptr)) shared->toMainThread.await_suspend(job.waiting);
    }
}
