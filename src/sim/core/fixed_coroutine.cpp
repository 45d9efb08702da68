#include "sim/core/fixed_coroutine.h"

#include "engine/base/guarded.h"
#include "sim/core/game_timer.h"

bool FixedCoroutine::Step() {
    promise_type& promise = _steps.promise();
    if (!promise.isOver) {
        _steps.resume();
        if (promise.failure) std::rethrow_exception(promise.failure);
        if (_steps.done()) return true;
    }
    if (promise.isOver && promise.isOver()) promise.isOver = nullptr;
    return false;
}

void FixedCoroutine::await_suspend(std::coroutine_handle<promise_type> outer) {
    outer.promise().isOver = [this] { return Step(); };
}

void TickWait::await_suspend(std::coroutine_handle<FixedCoroutine::promise_type> routine) {
    routine.promise().isOver = std::move(isOver);
}

TickWait FixedCoroutineManager::WaitForSeconds(Fix seconds) const {
    constexpr Fix AboutAMicrosecond = Fix::FromRaw(4295);  // Ten ticks fall just short of a second.
    const Fix justBefore = _timer.CurrentTime() + seconds - AboutAMicrosecond;
    return {[this, justBefore] { return _timer.CurrentTime() > justBefore; }};
}

void FixedCoroutineManager::OnFixedUpdate() {
    const size_t count = _routines.size();
    size_t running = 0;
    for (size_t place = 0; place < count; ++place) {
        bool isDone = true;
        Guarded(typeid(FixedCoroutine), [&] { isDone = _routines[place].Step(); });
        if (!isDone) std::swap(_routines[running++], _routines[place]);
    }
    _routines.erase(_routines.begin() + running, _routines.begin() + count);
}
