#pragma once

#include <functional>
#include <map>
#include <mutex>
#include <vector>

#include "engine/task/task.h"
#include "engine/time/frame_clock.h"

// Resumes coroutines on the main thread, at the start of a frame.
class MainThread {
public:
    explicit MainThread(const TimeSource& time) : _time(time) {}
    ~MainThread();
    MainThread(const MainThread&) = delete;
    MainThread& operator=(const MainThread&) = delete;

    // Resumes all coroutines that are due.
    void RunQueued();

    // Runs `action` in the next frame. Callable from every thread.
    void Post(std::function<void()> action);

    // Completes in the first frame after `seconds` of real time.
    Task<> Delay(double seconds);

    // `co_await mainThread.Return()` continues a coroutine on the main thread, in its next frame.
    HandOver Return();

private:
    std::vector<std::coroutine_handle<>> TakeQueued();

    const TimeSource& _time;
    std::multimap<double, std::coroutine_handle<>> _delayed;  // By due time.
    std::mutex _mutex;                                        // Guards _queued.
    std::vector<std::coroutine_handle<>> _queued;
};
