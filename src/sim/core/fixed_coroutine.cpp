#include "sim/core/fixed_coroutine.h"

#include "sim/core/game_timer.h"
#include "sim/core/guarded.h"

bool FixedCoroutine::IsDone() {
    FixedCoroutinePromise& promise = _steps.promise();
    if (!promise.waitingFor) {
        _steps.resume();
        if (promise.failure) std::rethrow_exception(promise.failure);
        if (_steps.done()) return true;
    }
    if (promise.waitingFor && promise.waitingFor->IsDone()) promise.waitingFor = nullptr;
    return false;
}

WaitForSeconds::WaitForSeconds(const GameTimer& timer, Fix seconds)
    : _timer(timer), _end(timer.CurrentTime() + seconds) {}

bool WaitForSeconds::IsDone() {
    constexpr Fix AboutAMicrosecond = Fix::FromRaw(4295);  // Whole seconds fall just short of a tick.
    return _end - _timer.CurrentTime() < AboutAMicrosecond;
}

void FixedCoroutineManager::OnFixedUpdate() {
    const size_t count = _routines.size();
    size_t running = 0;
    for (size_t place = 0; place < count; ++place) {
        bool isDone = true;
        Guarded(typeid(FixedCoroutine), [&] { isDone = _routines[place].IsDone(); });
        if (!isDone) std::swap(_routines[running++], _routines[place]);
    }
    _routines.erase(_routines.begin() + running, _routines.begin() + count);
}
