#pragma once

#include <array>
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/owner.h"

// Code that uses tasks needs only task.h.

class TaskCoroutine;

class TaskState {
public:
    TaskState() = default;
    TaskState(const TaskState&) = delete;
    TaskState& operator=(const TaskState&) = delete;
    ~TaskState();

    bool Done() const { return _done; }
    void ThrowError();  // Only throws if the task has failed.

    // Resumes the awaiting coroutines, in the order in which they came.
    static void Finish(std::shared_ptr<TaskState> state);
    // For a task whose producer is gone: resumes the awaiting coroutines with an AbsentError.
    static void FinishAbsent(std::shared_ptr<TaskState> state);
    // Destroys the awaiting coroutines without resuming them.
    void Abandon();

private:
    friend class TaskCoroutine;

    std::vector<TaskCoroutine*> _waiting;
    std::exception_ptr _error;
    bool _errorSeen = false;
    bool _done = false;
};

template <typename T = void>
struct TaskAnswer : TaskState {
    std::optional<T> value;
};
template <>
struct TaskAnswer<void> : TaskState {};

// The coroutine of a task. It goes on when an awaited task is done. If its owner ends while it waits, it is destroyed.
class TaskCoroutine : OwnerWatch {
public:
    TaskCoroutine(std::shared_ptr<TaskState> state, const Owner* owner);
    ~TaskCoroutine() override;

    // Suspends the coroutine until one of the tasks is done. Returns false if one is done already.
    // `awaited` must exist until the coroutine goes on.
    bool WaitFor(std::span<const std::shared_ptr<TaskState>> awaited, std::coroutine_handle<> self);
    void GoOn();
    void End();
    void Finish(std::coroutine_handle<> self) noexcept;

    struct FinalStep {
        bool await_ready() const noexcept { return false; }
        template <typename Promise>
        void await_suspend(std::coroutine_handle<Promise> self) const noexcept {
            self.promise().Finish(self);
        }
        void await_resume() const noexcept {}
    };
    std::suspend_never initial_suspend() const noexcept { return {}; }
    FinalStep final_suspend() const noexcept { return {}; }
    void unhandled_exception() { _state->_error = std::current_exception(); }

protected:
    std::shared_ptr<TaskState> _state;

private:
    void OwnerEnded() override;
    void EndWithOwner();
    void StopWaiting();

    std::span<const std::shared_ptr<TaskState>> _awaited;
    std::coroutine_handle<> _self;
    bool _ownerEnded = false;
};

// `co_await` on it suspends the coroutine of a task until one of the awaited tasks is done.
template <size_t Count>
struct TaskWait {
    std::array<std::shared_ptr<TaskState>, Count> awaited;

    bool await_ready() const { return false; }
    template <typename Promise>
    bool await_suspend(std::coroutine_handle<Promise> self) {
        return self.promise().WaitFor(awaited, self);
    }
    void await_resume() const {}
};

// `co_await` on it waits for a single task and takes its answer.
template <typename T>
struct AnswerWait : TaskWait<1> {
    T await_resume() {
        awaited[0]->ThrowError();
        if constexpr (!std::is_void_v<T>) {
            std::optional<T>& answer = static_cast<TaskAnswer<T>&>(*awaited[0]).value;
            if constexpr (std::is_copy_constructible_v<T>) {
                if (awaited[0].use_count() > 1) return answer.value();  // Others may need the answer too.
            }
            return std::move(answer).value();
        }
    }
};

// `co_await` on it passes the suspended coroutine to `keep`.
// The coroutine must have no owner, and must later be resumed or destroyed exactly once.
class HandOver {
public:
    explicit HandOver(std::function<void(std::coroutine_handle<>)> keep) : _keep(std::move(keep)) {}

    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<> self) const { _keep(self); }
    void await_resume() const {}

private:
    std::function<void(std::coroutine_handle<>)> _keep;
};
