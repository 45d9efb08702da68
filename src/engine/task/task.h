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
// It starts at once and runs whether or not it is awaited. Any number of coroutines may await one task, also when it is
// done. Its error reaches each of them, or the log if it is not awaited.
//
// It belongs to the object whose member it is or, if that is no Owner, to the first Owner among its parameters. When
// that ends, it ends too, at the place where it waits, and coroutines that await it get an AbsentError. So what pays or
// saves is a member of something that lives as long as the app, and applies the answer itself.
//
// Take parameters by value, and capture nothing in a lambda that is a coroutine: after a wait it may be gone. What is
// built in braces for the awaited call gets a line and a name of its own, for the compiler's sake: co_await_test.cpp.
template <typename T = void>
class Task {
public:
    using promise_type = TaskPromise<T>;

    explicit Task(std::shared_ptr<TaskAnswer<T>> answer) : _answer(std::move(answer)) {}

    // Also true after an error.
    bool Done() const { return _answer->Done(); }

    // For code that cannot wait, once it is done. Throws its error.
    T Answer() const { return operator co_await().await_resume(); }

    // An answer that cannot be copied goes to the first coroutine that awaits it.
    AnswerWait<T> operator co_await() const& { return {{{_answer}}}; }
    AnswerWait<T> operator co_await() && { return {{{std::move(_answer)}}}; }

private:
    template <typename... Tasks>
    friend TaskWait<sizeof...(Tasks)> AnyOf(const Tasks&... tasks);

    std::shared_ptr<TaskAnswer<T>> _answer;
};

// From here on: how a coroutine becomes a task.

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
    // Gets the object of a member function and the parameters.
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
