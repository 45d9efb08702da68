#pragma once

#include <functional>
#include <vector>

#include "engine/base/scope.h"
#include "engine/task/task.h"

class FrameClock;
class MainThread;

// Does something at each of some times, in seconds after its start. At most once a frame.
class IntervalExecuteTask : public Owner {
public:
    IntervalExecuteTask(Scope& scope, std::vector<double> timeSequence, std::function<void()> onExecute);

    void Start();      // Also from the beginning again.
    void ResetTime();  // What is left counts from now.
    void Stop() { ++_run; }

private:
    Task<> Run();

    const FrameClock& _clock;
    MainThread& _mainThread;
    const std::vector<double> _timeSequence;
    const std::function<void()> _onExecute;
    double _startedAt = 0;
    int _run = 0;  // Counted, so that an older one notices that it is over.
};
