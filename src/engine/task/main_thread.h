#pragma once

#include <functional>
#include <map>
#include <mutex>
#include <vector>

#include "engine/task/task.h"
#include "engine/time/frame_clock.h"

// Where coroutines go on at the start of a frame: those that come back from other threads, and those whose time has
// come. The first thing of an app, so that it ends last; what still waits then ends without going on.
class MainThread {
public:
    explicit MainThread(const TimeSource& time) : _time(time) {}
    ~MainThread();
    MainThread(const MainThread&) = delete;
    MainThread& operator=(const MainThread&) = delete;

    // The first step of each frame. What comes in meanwhile waits for the next one.
    void RunQueued();

    // Runs `action` in the next frame. Callable from every thread.
    void Post(std::function<void()> action);

    // Done in the first frame after so many seconds of real time.
    Task<> Delay(double seconds);

    // Awaited on another thread, it brings a coroutine back to this one.
    HandOver Return();

private:
    std::vector<std::coroutine_handle<>> TakeQueued();

    const TimeSource& _time;
    std::multimap<double, std::coroutine_handle<>> _delayed;  // By the time when they are due.
    std::mutex _mutex;                                        // Guards _queued.
    std::vector<std::coroutine_handle<>> _queued;
};
