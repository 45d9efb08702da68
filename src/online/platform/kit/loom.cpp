#include "online/platform/kit/loom.h"

#include <utility>

#include "engine/base/guarded.h"
#include "engine/base/scope.h"

Loom::Loom(Scope& app)
    : _mainThread(app.Need<MainThread>()),
      _workers(app.Need<Workers>()),
      _routines(app.Need<Routines>()),
      _clock(app.Need<FrameClock>()) {
    _routines.Start(*this, RunDelayedWhenDue());
}

void Loom::QueueOnMainThread(std::function<void()> action, float time) {
    _mainThread.Post([this, life = _life, action = std::move(action), time] {
        if (!life.Alive()) return;
        if (time == 0) return action();
        const double queuedAt = _clock.Time() - _clock.DeltaTime();  // The action was queued during the frame before.
        _delayed.push_back({queuedAt + time, action});
    });
}

void Loom::RunAsync(std::function<void()> action) {
    const auto runQuietly = [](const std::function<void()>& work) {
        try {
            work();
        } catch (...) {
        }
    };
    _workers.Run(runQuietly, std::move(action));
}

void Loom::AddTask(Routine routine, int id) {
    if (!_started.contains(id)) _waiting.try_emplace(id, std::move(routine));
}

void Loom::StartTask(int id) {
    if (auto waiting = _waiting.extract(id)) _started[id] = _routines.Start(*this, std::move(waiting.mapped()));
}

void Loom::AddTaskAndStart(Routine routine, int id) {
    AddTask(std::move(routine), id);
    StartTask(id);
}

void Loom::CancelTask(int id) {
    if (const auto started = _started.extract(id)) started.mapped().Stop();
}

void Loom::ClearAllTask() {
    while (!_started.empty()) CancelTask(_started.begin()->first);
}

// Runs each delayed action once it is due. If an action queues another one, that joins `_delayed` in a later frame.
Routine Loom::RunDelayedWhenDue() {
    for (;; co_await NextFrame()) {
        const auto isDue = [now = _clock.Time()](const DelayedQueueItem& item) { return item.time <= now; };
        for (const DelayedQueueItem& item : _delayed) {
            if (isDue(item)) Guarded("A delayed action failed", item.action);
        }
        std::erase_if(_delayed, isDue);
    }
}
