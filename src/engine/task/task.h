#pragma once

#include <optional>
#include <type_traits>
#include <utility>

#include "engine/task/task_coroutine.h"

template <typename T>
struct TaskPromise;
template <typename T>
struct TaskPromiseBase;
template <typename T = void>
struct TaskAnswer;
template <typename T>
struct AnswerWait;

// Work whose answer comes later, written as a coroutine of the main thread:
//
//     Task<int> Shop::LoadPrice(std::string name) {
//         const std::string table = co_await _workers.Run([file = _file] { return ReadFile(file).value(); });
//         co_return PriceIn(table, name);
//     }
//
// It starts at once and needs nobody to wait for it. Any number of coroutines may await one task, also when it is done.
// Its error reaches each of them, or the log if there is none.
//
// It belongs to the object whose member it is or, if that is no Owner, to the first Owner among its parameters. When
// that ends, it ends too, at the place where it waits, and others who wait for it get an AbsentError. So what pays or
// saves is a member of something that lives as long as the app, and applies the answer itself.
//
// Take parameters by value, and capture nothing in a lambda that is a coroutine: after a wait it may be gone.
template <typename T = void>
class Task {
public:
    using promise_type = TaskPromise<T>;

    // Also true after an error.
    bool Done() const { return _state->Done(); }

    // For code that cannot wait, once it is done. Throws its error.
    T Answer() const { return operator co_await().await_resume(); }

    // An answer that cannot be copied goes to the first who awaits it.
    AnswerWait<T> operator co_await() const& { return {{{_state}}}; }
    AnswerWait<T> operator co_await() && { return {{{std::move(_state)}}}; }

private:
    template <typename... Tasks>
    friend TaskWait<sizeof...(Tasks)> AnyOf(const Tasks&... tasks);
    template <typename...>
    friend class Event;
    friend TaskPromiseBase<T>;

    explicit Task(std::shared_ptr<TaskAnswer<T>> state) : _state(std::move(state)) {}

    std::shared_ptr<TaskAnswer<T>> _state;
};

// From here on: how it works.

template <typename T>
struct TaskAnswer : TaskState {
    std::optional<T> value;
};
template <>
struct TaskAnswer<void> : TaskState {};

template <typename T>
struct AnswerWait : TaskWait<1> {
    T await_resume() {
        auto& answer = static_cast<TaskAnswer<T>&>(*awaited[0]);
        answer.ThrowError();
        if constexpr (std::is_copy_constructible_v<T>) {
            if (awaited[0].use_count() > 1) return answer.value.value();
        }
        if constexpr (!std::is_void_v<T>) return std::move(answer.value).value();
    }
};

inline const Owner* FirstOwner() { return nullptr; }
template <typename First, typename... Others>
const Owner* FirstOwner(const First& first, const Others&... others) {
    if constexpr (std::is_convertible_v<const First*, const Owner*>) {
        return &first;
    } else {
        return FirstOwner(others...);
    }
}

template <typename T>
struct TaskPromiseBase : TaskCoroutine {
    // From the object of a member function and the parameters.
    template <typename... Parameters>
    explicit TaskPromiseBase(const Parameters&... parameters)
        : TaskCoroutine(std::make_shared<TaskAnswer<T>>(), FirstOwner(parameters...)) {}

    TaskAnswer<T>& Answer() { return static_cast<TaskAnswer<T>&>(*_state); }
    Task<T> get_return_object() { return Task<T>(std::static_pointer_cast<TaskAnswer<T>>(_state)); }
};

template <typename T>
struct TaskPromise : TaskPromiseBase<T> {
    using TaskPromiseBase<T>::TaskPromiseBase;
    void return_value(T value) { this->Answer().value = std::move(value); }
};
template <>
struct TaskPromise<void> : TaskPromiseBase<void> {
    using TaskPromiseBase<void>::TaskPromiseBase;
    void return_void() const {}
};
