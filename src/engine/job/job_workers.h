#pragma once

#include <functional>
#include <memory>

// Threads that run parallel passes together with the thread that starts them. One pass runs at a time.
class JobWorkers {
public:
    // One thread for each core, including the thread that starts the passes.
    JobWorkers();

    // `count` includes the thread that starts the passes.
    explicit JobWorkers(int count);
    ~JobWorkers();

    // Splits the numbers below `count` into ranges, calls `job(first, last)` for each, and returns when all are done.
    // The ranges depend only on `count`. If some ranges throw, the others are still finished, and the exception of the
    // first one is thrown. A pass that is started by a job runs inside that job.
    void Run(int count, const std::function<void(int first, int last)>& job);

private:
    friend class AwakeWorkers;
    struct Team;
    std::unique_ptr<Team> _team;
};

// While an AwakeWorkers exists, workers stay awake after a pass, so that the next pass starts within microseconds
// instead of a tenth of a millisecond.
class AwakeWorkers {
public:
    explicit AwakeWorkers(JobWorkers& workers);
    ~AwakeWorkers();
    AwakeWorkers(const AwakeWorkers&) = delete;
    AwakeWorkers& operator=(const AwakeWorkers&) = delete;

private:
    JobWorkers::Team& _team;
};
