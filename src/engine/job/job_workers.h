#pragma once

#include <functional>
#include <memory>

// Threads that share the work of a parallel pass with the thread that starts it. One pass runs at a time.
class JobWorkers {
public:
    // As many as the device has cores.
    JobWorkers();

    // Counts the thread that starts the passes: with 1 it does all the work.
    explicit JobWorkers(int count);
    ~JobWorkers();

    // Cuts the numbers below `count` into parts, calls `job(first, last)` for each and returns when all are done.
    // The parts depend on `count` alone. A part that throws is left there, the others are done all the same, and the
    // first part's failure is thrown on. A pass that a job starts runs within that job.
    void Run(int count, const std::function<void(int first, int last)>& job);

private:
    friend class AwakeWorkers;
    struct Team;
    std::unique_ptr<Team> _team;
};

// While one lives, workers that a pass has woken wait for the next without going to sleep: it starts within
// microseconds instead of a tenth of a millisecond. Without such a pass it costs nothing. The code that starts the
// passes holds one through a tick, and none between frames.
class AwakeWorkers {
public:
    explicit AwakeWorkers(JobWorkers& workers);
    ~AwakeWorkers();
    AwakeWorkers(const AwakeWorkers&) = delete;
    AwakeWorkers& operator=(const AwakeWorkers&) = delete;

private:
    JobWorkers::Team& _team;
};
