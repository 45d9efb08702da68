#pragma once

#include <functional>
#include <vector>

#include "engine/base/scope.h"
#include "engine/task/task.h"

class FrameClock;
class MainThread;

// Calls a function at given times, in seconds after the start. At most one call a frame.
class IntervalExecuteTask : public Owner {
public:
    IntervalExecuteTask(Scope& scope, std::vector<double> timeSequence, std::function<void()> onExecute);

    void Start();      // Starts over if the task is already running.
    void ResetTime();  // Measures the time from now on. Calls already made are not repeated.
    void Stop() { EndOwned(); }

private:
    Task<> Run();

    const FrameClock& _clock;
    MainThread& _mainThread;
    const std::vector<double> _timeSequence;
    const std::function<void()> _onExecute;
    double _startedAt = 0;
};
