#include "engine/job/job_workers.h"

#include <algorithm>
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

// For a thread that expects to go on within microseconds. Now and then it lets others have the core.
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

struct alignas(64) Worker {
    PassPart part;
    std::exception_ptr failure;  // The first that it met in the pass.
    int failedPart = 0;
};

}  // namespace

// A pass is open while `untaken` is above zero. Whoever has taken a part may read what describes the pass until the part
// is finished; the next pass is described only when all are.
struct JobWorkers::Team {
    explicit Team(int workerCount);
    ~Team();

    void Help(Worker& worker);
    void WorkOff(Worker& worker);
    void RunPart(Worker& worker, int number);
    void ShowOutputs();
    void ThrowFirstFailure();
    void Wake();

    const std::function<void(int, int)>* job = nullptr;
    int count = 0;
    int parts = 0;
    alignas(64) std::atomic<int> untaken = 0;
    alignas(64) std::atomic<int> unfinished = 0;

    std::vector<Worker> workers;  // The first is whoever starts a pass.
    std::vector<std::thread> threads;

    std::mutex mutex;
    std::condition_variable wake;
    std::atomic<int> awake = 0;  // How many want the threads awake.
    std::atomic<bool> ending = false;
};

JobWorkers::JobWorkers() : JobWorkers(int(std::thread::hardware_concurrency())) {}
JobWorkers::JobWorkers(int count) : _team(std::make_unique<Team>(std::max(count, 1))) {}
JobWorkers::~JobWorkers() = default;

int JobWorkers::Count() const { return int(_team->workers.size()); }

void JobWorkers::Run(int count, const std::function<void(int first, int last)>& job) {
    if (count <= 0) return;
    if (PassPart::Current) return job(0, count);
    Team& team = *_team;
    Worker& starter = team.workers.front();
    team.job = &job;
    team.count = count;
    team.parts = PartCount(count);
    if (team.parts == 1 || team.threads.empty()) {
        for (int part = 0; part < team.parts; ++part) team.RunPart(starter, part);
    } else {
        AwakeWorkers awake(*this);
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
    if (awake++ > 0) return;
    { std::lock_guard lock(mutex); }  // Whoever is about to sleep either sees the change or hears the call.
    wake.notify_all();
}

void JobWorkers::Team::Help(Worker& worker) {
    while (!ending) {
        for (Spin spin; awake.load(std::memory_order_relaxed) > 0 && !ending; spin.Wait()) WorkOff(worker);
        std::unique_lock lock(mutex);
        wake.wait(lock, [this] { return awake > 0 || ending; });
    }
}

// Takes several parts at a time while many are left: reaching for them costs more than a small part itself.
void JobWorkers::Team::WorkOff(Worker& worker) {
    int left = untaken.load(std::memory_order_relaxed);
    while (left > 0) {
        const int taken = 1 + left / int(2 * workers.size());
        if (!untaken.compare_exchange_weak(left, left - taken, std::memory_order_acquire, std::memory_order_relaxed)) continue;
        for (int part = parts - left; part < parts - left + taken; ++part) RunPart(worker, part);
        unfinished.fetch_sub(taken, std::memory_order_release);
        left = untaken.load(std::memory_order_relaxed);
    }
}

void JobWorkers::Team::RunPart(Worker& worker, int number) {
    worker.part.number = number;
    PassPart::Current = &worker.part;
    try {
        (*job)(int(int64_t(count) * number / parts), int(int64_t(count) * (number + 1) / parts));
    } catch (...) {
        if (!worker.failure) {
            worker.failure = std::current_exception();
            worker.failedPart = number;
        }
    }
    PassPart::Current = nullptr;
}

void JobWorkers::Team::ShowOutputs() {
    for (Worker& worker : workers) {
        for (PassOutputBase* output : worker.part.outputs) output->EndPass();
        worker.part.outputs.clear();
    }
}

void JobWorkers::Team::ThrowFirstFailure() {
    const Worker* first = nullptr;
    for (const Worker& worker : workers) {
        if (worker.failure && (!first || worker.failedPart < first->failedPart)) first = &worker;
    }
    if (!first) return;
    const std::exception_ptr failure = first->failure;
    for (Worker& worker : workers) worker.failure = nullptr;
    std::rethrow_exception(failure);
}

AwakeWorkers::AwakeWorkers(JobWorkers& workers) : _team(*workers._team) { _team.Wake(); }
AwakeWorkers::~AwakeWorkers() { --_team.awake; }
