#include "engine/routine/routines.h"

#include <optional>

#include "engine/base/guarded.h"
#include "engine/base/scope.h"
#include "engine/time/frame_clock.h"

class RunningRoutine {
public:
    RunningRoutine(const Owner& owner, Routine routine, const FrameClock& clock)
        : _owner(owner), _clock(clock), _routine(std::move(routine)), _waiting(_routine->_coroutine) {
        _waiting.promise().running = this;
    }

    bool Ended() const { return _ended; }

    void End() {
        _ended = true;
        if (!_inside) _routine.reset();
    }

    void Step() {
        if (!_owner.Alive()) return End();
        if (_clock.FrameCount() > _waitFrame && Now() >= _waitEnd) GoOn();
    }

    void GoOn() {
        _inside = true;
        _waiting.resume();
        _inside = false;
        if (_routine->_coroutine.done()) {
            if (const auto& error = _routine->_coroutine.promise().error) LogFailure("A routine failed", error);
            _ended = true;
        }
        if (_ended) _routine.reset();
    }

    void WaitFor(FrameWait wait, Routine::Coroutine self) {
        _waiting = self;
        _wait = wait;
        _waitEnd = Now() + wait.seconds;
        _waitFrame = _clock.FrameCount();
    }

private:
    double Now() const { return _wait.unscaled ? _clock.UnscaledTime() : _clock.Time(); }

    OwnerRef _owner;
    const FrameClock& _clock;
    std::optional<Routine> _routine;
    bool _inside = false;
    bool _ended = false;

    Routine::Coroutine _waiting;  // The coroutine to resume. While a routine awaits another, this is the inner one.
    FrameWait _wait;
    double _waitEnd = 0;
    int64_t _waitFrame = 0;
};

void FrameWait::await_suspend(Routine::Coroutine self) const { self.promise().running->WaitFor(*this, self); }

Routine WaitUntil(std::function<bool()> condition) {
    while (!condition()) co_await NextFrame();
}

bool StartedRoutine::Running() const { return _routine && !_routine->Ended(); }

void StartedRoutine::Stop() const {
    if (_routine) _routine->End();
}

Routines::Routines(const Scope& scope) : _clock(scope.Need<FrameClock>()) {}
Routines::~Routines() = default;

StartedRoutine Routines::Start(const Owner& owner, Routine routine) {
    const auto running = _running.emplace_back(std::make_shared<RunningRoutine>(owner, std::move(routine), _clock));
    running->GoOn();
    return StartedRoutine(running);
}

void Routines::Step() {
    // Routines that are started during this loop continue in the next frame.
    for (size_t i = 0, count = _running.size(); i < count; ++i) {
        const std::shared_ptr<RunningRoutine> running = _running[i];
        if (!running->Ended()) running->Step();
    }
    std::erase_if(_running, [](const auto& running) { return running->Ended(); });
}
