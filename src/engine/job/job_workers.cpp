#include "engine/job/job_workers.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <condition_variable>
#include <exception>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/job/pass_output.h"

namespace {

constexpr int SmallestPart = 32;

int PartCount(int count) { return std::clamp((count + SmallestPart - 1) / SmallestPart, 1, PassPart::MaxCount); }

// Busy waiting, which yields the core now and then.
class Spin {
public:
    void Wait() {
        if (++_rounds % 256 == 0) return std::this_thread::yield();
#if defined(__x86_64__)
        __builtin_ia32_pause();
#elif defined(__aarch64__)
        asm volatile("yield");
#endif
    }

private:
    unsigned _rounds = 0;
};

}  // namespace

// The threads, and the parallel pass that they run.
// `job`, `count` and `parts` describe the pass and stay the same until all its parts are finished.
struct JobWorkers::Team {
    explicit Team(int workerCount);
    ~Team();

    void Help(PassPart& worker);
    void WorkOff(PassPart& worker);
    void RunPart(PassPart& worker, int number);
    void ShowOutputs();
    void ThrowFirstFailure();
    void Wake();

    const std::function<void(int, int)>* job = nullptr;
    int count = 0;
    int parts = 0;
    std::array<std::exception_ptr, PassPart::MaxCount> failures;
    alignas(64) std::atomic<int> untaken = 0;
    alignas(64) std::atomic<int> unfinished = 0;

    alignas(64) int holders = 0;  // How many AwakeWorkers objects keep the workers awake.
    alignas(64) std::atomic<bool> awake = false;
    std::atomic<bool> ending = false;
    std::mutex mutex;
    std::condition_variable wake;

    std::vector<PassPart> workers;  // The first belongs to the thread that starts a pass.
    std::vector<std::thread> threads;
};

JobWorkers::JobWorkers() : JobWorkers(int(std::thread::hardware_concurrency())) {}
JobWorkers::JobWorkers(int count) : _team(std::make_unique<Team>(std::max(count, 1))) {}
JobWorkers::~JobWorkers() = default;

void JobWorkers::Run(int count, const std::function<void(int first, int last)>& job) {
    if (count <= 0) return;
    if (PassPart::Current) return job(0, count);
    Team& team = *_team;
    PassPart& starter = team.workers.front();
    team.job = &job;
    team.count = count;
    team.parts = PartCount(count);
    if (team.parts == 1 || team.threads.empty()) {
        for (int part = 0; part < team.parts; ++part) team.RunPart(starter, part);
    } else {
        const AwakeWorkers awake(*this);
        team.Wake();
        team.unfinished.store(team.parts, std::memory_order_relaxed);
        team.untaken.store(team.parts, std::memory_order_release);
        team.WorkOff(starter);
        for (Spin spin; team.unfinished.load(std::memory_order_acquire) > 0;) spin.Wait();
    }
    team.ShowOutputs();
    team.ThrowFirstFailure();
}

JobWorkers::Team::Team(int workerCount) : workers(workerCount) {
    for (int i = 1; i < workerCount; ++i) threads.emplace_back([this, i] { Help(workers[i]); });
}

JobWorkers::Team::~Team() {
    ending = true;
    Wake();
    for (std::thread& thread : threads) thread.join();
}

void JobWorkers::Team::Wake() {
    if (awake.load(std::memory_order_relaxed)) return;
    awake = true;
    { std::lock_guard lock(mutex); }  // Otherwise, a worker that is about to wait could miss the notification.
    wake.notify_all();
}

void JobWorkers::Team::Help(PassPart& worker) {
    while (!ending) {
        for (Spin spin; awake.load(std::memory_order_relaxed) && !ending; spin.Wait()) WorkOff(worker);
        std::unique_lock lock(mutex);
        wake.wait(lock, [this] { return awake || ending; });
    }
}

// Takes several parts at once while many are left, because each taking costs time.
void JobWorkers::Team::WorkOff(PassPart& worker) {
    int left = untaken.load(std::memory_order_relaxed);
    while (left > 0) {
        const int taken = 1 + left / int(2 * workers.size());
        if (untaken.compare_exchange_weak(left, left - taken, std::memory_order_acquire)) {
            for (int part = parts - left; part < parts - left + taken; ++part) RunPart(worker, part);
            unfinished.fetch_sub(taken, std::memory_order_release);
            left = untaken.load(std::memory_order_relaxed);
        }
    }
}

void JobWorkers::Team::RunPart(PassPart& worker, int number) {
    worker.number = number;
    PassPart::Current = &worker;
    try {
        (*job)(int(int64_t(count) * number / parts), int(int64_t(count) * (number + 1) / parts));
    } catch (...) {
        failures[number] = std::current_exception();
    }
    PassPart::Current = nullptr;
}

void JobWorkers::Team::ShowOutputs() {
    for (PassPart& worker : workers) {
        for (PassOutputBase* output : worker.outputs) output->EndPass();
        worker.outputs.clear();
    }
}

void JobWorkers::Team::ThrowFirstFailure() {
    const auto first = std::ranges::find_if(failures, [](const std::exception_ptr& failure) { return bool(failure); });
    if (first == failures.end()) return;
    const std::exception_ptr failure = *first;
    failures.fill(nullptr);
    std::rethrow_exception(failure);
}

AwakeWorkers::AwakeWorkers(JobWorkers& workers) : _team(*workers._team) { ++_team.holders; }

AwakeWorkers::~AwakeWorkers() {
    if (--_team.holders == 0) _team.awake.store(false, std::memory_order_relaxed);
}
