/*
 * Moves coroutines between running, waiting and ended. A waiting coroutine stands in the _waiting
 * list of each state it awaits, and its own _awaited leads back to those states; StopWaiting
 * clears both sides before the coroutine is resumed or destroyed. A state that finishes resumes
 * its waiters directly, one after the other, within the call to Finish.
 */
#include "engine/task/task_coroutine.h"

#include <algorithm>

#include "engine/base/guarded.h"
#include "engine/base/worker_ended.h"
#include "engine/task/event.h"

TaskState::~TaskState() {
    if (!_error || _errorSeen) return;
    LogFailure("A task failed that nobody waited for", _error);
    unawaitedFailure.Raise(_error);
}

void TaskState::ThrowError() {
    _errorSeen = true;
    if (_error) std::rethrow_exception(_error);
}

// GoOn takes its coroutine out of _waiting, so the loop comes to an end. The front is read anew
// each time, because a resumed coroutine may destroy others in the list.
void TaskState::Finish(std::shared_ptr<TaskState> state) {
    state->_done = true;
    while (state && !state->_waiting.empty()) {
        TaskCoroutine* next = state->_waiting.front();
        if (state->_waiting.size() == 1) state.reset();  // The last coroutine can then move the answer, not copy it.
        next->GoOn();
    }
}

void TaskState::FinishAbsent(std::shared_ptr<TaskState> state) {
    state->_error = std::make_exception_ptr(WorkerEnded());
    Finish(std::move(state));
}

void TaskState::Abandon() {
    while (!_waiting.empty()) _waiting.back()->End();
}

TaskCoroutine::TaskCoroutine(std::shared_ptr<TaskState> state, const Owner* owner) : _state(std::move(state)) {
    if (owner) Watch(*owner);
}

TaskCoroutine::~TaskCoroutine() {
    // A state is still here only if the coroutine is destroyed before it finished. Its waiters
    // would never be resumed, so they are destroyed too.
    if (_state) _state->Abandon();
}

bool TaskCoroutine::WaitFor(std::span<const std::shared_ptr<TaskState>> awaited, std::coroutine_handle<> self) {
    _self = self;
    if (_ownerEnded) {
        EndWithOwner();
        return true;
    }
    if (std::ranges::any_of(awaited, &TaskState::Done)) return false;
    _awaited = awaited;
    for (const auto& task : _awaited) task->_waiting.push_back(this);
    return true;
}

void TaskCoroutine::StopWaiting() {
    for (const auto& task : _awaited) std::erase(task->_waiting, this);
    _awaited = {};
}

void TaskCoroutine::GoOn() {
    StopWaiting();
    _self.resume();
}

void TaskCoroutine::End() {
    StopWaiting();
    _self.destroy();
}

void TaskCoroutine::Finish(std::coroutine_handle<> self) noexcept {
    // Taken out before destroy(), or the destructor would abandon the very coroutines that are
    // resumed next.
    std::shared_ptr<TaskState> state = std::move(_state);
    self.destroy();
    TaskState::Finish(std::move(state));
}

void TaskCoroutine::OwnerEnded() {
    _ownerEnded = true;
    if (!_awaited.empty()) EndWithOwner();  // A running coroutine ends at its next wait instead.
}

void TaskCoroutine::EndWithOwner() {
    std::shared_ptr<TaskState> state = std::move(_state);
    End();
    TaskState::FinishAbsent(std::move(state));
}
