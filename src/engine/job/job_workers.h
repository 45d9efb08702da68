#pragma once

#include <functional>
#include <memory>

// Threads that run parallel passes. Only one pass may run at a time, but a job may call Run itself.
class JobWorkers {
public:
    // One thread for each core, including the thread that starts the passes.
    JobWorkers();

    // `count` includes the thread that starts the passes.
    explicit JobWorkers(int count);
    ~JobWorkers();

    // Calls `job` for ranges that cover the numbers below `count`, and returns when all are done.
    // The number of threads does not change the ranges. If a job throws, Run throws its exception when all are done.
    void Run(int count, const std::function<void(int first, int last)>& job);

private:
    friend class AwakeWorkers;
    struct Team;
    std::unique_ptr<Team> _team;
};

// Keeps the workers awake between passes, so that the next pass starts faster.
class AwakeWorkers {
public:
    explicit AwakeWorkers(JobWorkers& workers);
    ~AwakeWorkers();
    AwakeWorkers(const AwakeWorkers&) = delete;
    AwakeWorkers& operator=(const AwakeWorkers&) = delete;

private:
    JobWorkers::Team& _team;
};
