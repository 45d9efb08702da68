#include "online/player/calls/interval_execute_task.h"

#include <algorithm>
#include <utility>

#include "engine/task/main_thread.h"
#include "engine/time/frame_clock.h"

IntervalExecuteTask::IntervalExecuteTask(Scope& scope, std::vector<double> timeSequence,
                                         std::function<void()> onExecute)
    : _clock(scope.Need<FrameClock>()),
      _mainThread(scope.Need<MainThread>()),
      _timeSequence(std::move(timeSequence)),
      _onExecute(std::move(onExecute)) {}

void IntervalExecuteTask::Start() {
    Stop();
    ResetTime();
    Run();
}

void IntervalExecuteTask::ResetTime() { _startedAt = _clock.RealTime(); }

Task<> IntervalExecuteTask::Run() {
    for (const double due : _timeSequence) {
        do {
            co_await _mainThread.Delay(std::max(0.0, _startedAt + due - _clock.RealTime()));
        } while (_clock.RealTime() < _startedAt + due);
        _onExecute();
    }
}
