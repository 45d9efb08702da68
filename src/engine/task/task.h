#pragma once

#include <memory>
#include <type_traits>
#include <utility>

#include "engine/task/task_coroutine.h"

template <typename T>
struct TaskPromise;

// Work whose answer comes later, written as a coroutine of the main thread:
//
//     Task<int> Shop::LoadPrice(std::string name) {
//         const PriceList list = co_await _workers.Run(ReadPrices, _file);
//         co_return list.PriceOf(name);
//     }
//
// A task starts at once, and runs even if nothing awaits it.
// Every coroutine that awaits it gets its answer or its exception.
//
// A task belongs to the Owner whose member function it is, or else to the first Owner among its parameters.
// It stops when that owner ends, and coroutines that await it get an AbsentError.
// A task that pays or saves must belong to an object that lives as long as the app.
// It must also apply the answer itself, because the coroutine that awaits it may be gone.
//
// Take parameters by value. A task that is a lambda must capture nothing: captures may be gone after a wait.
// Never build a value in braces within a co_await expression: g++ 12 may destroy it twice.
template <typename T = void>
class Task {
public:
    using promise_type = TaskPromise<T>;

    explicit Task(std::shared_ptr<TaskAnswer<T>> answer) : _answer(std::move(answer)) {}

    // Also true after an error.
    bool Done() const { return _answer->Done(); }

    // The answer of a task that is done. Throws the task's error.
    T Answer() const { return operator co_await().await_resume(); }

    // An answer that cannot be copied goes to the first coroutine that awaits it.
    AnswerWait<T> operator co_await() const& { return {{{_answer}}}; }
    AnswerWait<T> operator co_await() && { return {{{std::move(_answer)}}}; }

private:
    template <typename... Tasks>
    friend TaskWait<sizeof...(Tasks)> AnyOf(const Tasks&... tasks);

    std::shared_ptr<TaskAnswer<T>> _answer;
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
    // Takes the arguments of the coroutine. If it is a member function, C++ passes its object first.
    template <typename... Parameters>
    explicit TaskPromiseBase(const Parameters&... parameters)
        : TaskCoroutine(std::make_shared<TaskAnswer<T>>(), FirstOwner(parameters...)) {}

    Task<T> get_return_object() { return Task<T>(std::static_pointer_cast<TaskAnswer<T>>(_state)); }
};

template <typename T>
struct TaskPromise : TaskPromiseBase<T> {
    using TaskPromiseBase<T>::TaskPromiseBase;
    void return_value(T value) { static_cast<TaskAnswer<T>&>(*this->_state).value.emplace(std::move(value)); }
};
template <>
struct TaskPromise<void> : TaskPromiseBase<void> {
    using TaskPromiseBase<void>::TaskPromiseBase;
    void return_void() const {}
};
