#include "sim/core/fixed_coroutine.h"

#include <optional>
#include <stdexcept>
#include <utility>

#include "engine/base/guarded.h"
#include "sim/core/game_timer.h"

struct FixedCoroutine::Routine {
    ~Routine() { Release(); }

    bool Step();

    // The inner routine goes first, because it may refer to this routine's local variables.
    void Release() {
        inner.reset();
        isOver = nullptr;
        if (steps) std::exchange(steps, {}).destroy();
    }

    std::coroutine_handle<promise_type> steps;
    std::optional<FixedCoroutine> inner;  // The nested routine that this one waits for, or null.
    std::function<bool()> isOver;
    std::function<void()> onComplete;
    CoroutineState state = CoroutineState::Paused;
    bool isStarted = false;   // True once the routine has been started or awaited.
    bool isStepping = false;  // Within a step, so Release must wait.
};

bool FixedCoroutine::Routine::Step() {
    if (!inner && !isOver) {
        steps.resume();
        if (steps.promise().failure) std::rethrow_exception(steps.promise().failure);
        if (steps.done()) return true;
    }
    if (state == CoroutineState::Finished) return false;
    if (isOver && isOver()) isOver = nullptr;
    if (inner && inner->IsComplete()) inner->Complete();
    if (inner && inner->State() == CoroutineState::Finished) inner.reset();
    return false;
}

FixedCoroutine FixedCoroutine::promise_type::get_return_object() {
    auto made = std::make_shared<Routine>();
    made->steps = std::coroutine_handle<promise_type>::from_promise(*this);
    routine = made.get();
    return FixedCoroutine(std::move(made));
}

CoroutineState FixedCoroutine::State() const { return _routine->state; }

void FixedCoroutine::Pause() {
    if (State() != CoroutineState::Finished) _routine->state = CoroutineState::Paused;
}

void FixedCoroutine::Resume() {
    if (State() != CoroutineState::Finished) _routine->state = CoroutineState::Running;
}

void FixedCoroutine::SetOnComplete(std::function<void()> onComplete) { _routine->onComplete = std::move(onComplete); }

bool FixedCoroutine::IsComplete() {
    struct Stepping {
        ~Stepping() {
            routine->isStepping = false;
            if (routine->state == CoroutineState::Finished) routine->Release();
        }
        std::shared_ptr<Routine> routine;
    };
    if (State() != CoroutineState::Running || _routine->isStepping) return false;
    if (_routine->steps.done()) return true;
    const Stepping stepping = {_routine};
    _routine->isStepping = true;
    return _routine->Step();
}

void FixedCoroutine::Complete() {
    const std::shared_ptr<Routine> routine = _routine;  // The calls below may destroy `this`.
    if (std::exchange(routine->state, CoroutineState::Finished) == CoroutineState::Finished) return;
    if (routine->inner) routine->inner->Complete();
    if (routine->onComplete) Guarded(typeid(FixedCoroutine), std::exchange(routine->onComplete, nullptr));
    if (!routine->isStepping) routine->Release();
}

void FixedCoroutine::await_suspend(std::coroutine_handle<promise_type> outer) {
    Routine& waiting = *outer.promise().routine;
    if (std::exchange(_routine->isStarted, true)) {
        waiting.isOver = [other = *this] { return other.State() == CoroutineState::Finished; };
    } else {
        Resume();
        waiting.inner = *this;
    }
}

void YieldInstruction::await_suspend(std::coroutine_handle<FixedCoroutine::promise_type> waiting) const {
    waiting.promise().routine->isOver = IsComplete;
}

const FixedCoroutine& FixedCoroutineManager::StartCoroutine(FixedCoroutine routine) {
    if (std::exchange(routine._routine->isStarted, true)) throw std::logic_error("the routine was started before");
    routine.Resume();
    return _coroutines.emplace_back(std::move(routine));
}

YieldInstruction FixedCoroutineManager::WaitForSeconds(Fix seconds) const {
    constexpr Fix AboutAMicrosecond = Fix::FromRaw(4295);  // Subtracted, because ten ticks are not quite a second.
    const Fix justBefore = _timer.CurrentTime() + seconds - AboutAMicrosecond;
    return {[this, justBefore] { return _timer.CurrentTime() > justBefore; }};
}

void FixedCoroutineManager::OnFixedUpdate() {
    std::erase_if(_coroutines,
                  [](const FixedCoroutine& routine) { return routine.State() == CoroutineState::Finished; });
    const size_t count = _coroutines.size();
    for (size_t place = 0; place < count; ++place) {
        FixedCoroutine routine = _coroutines[place];  // A copy, because the step may start other routines.
        bool hasEnded = true;
        Guarded(typeid(FixedCoroutine), [&] { hasEnded = routine.IsComplete(); });
        if (hasEnded) routine.Complete();
    }
}
