#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/guarded.h"
#include "engine/task/task.h"

// An event of one object. For events that belong to no object, there is EventBus.
template <typename... T>
class Event {
public:
    using Callback = std::function<void(const T&...)>;

    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;
    ~Event();

    // Calls `callback` at every Raise until the owner ends. A second callback replaces the owner's first.
    void Listen(const Owner& owner, Callback callback);
    void Erase(const Owner& owner);
    bool HasListeners() const;

    // Completes at the next Raise. To notice every Raise, use Listen.
    Task<T...> Next();

    // Listeners may add or remove listeners, or even destroy the event. Their exceptions are logged.
    void Raise(const T&... answer);

private:
    struct Listener {
        OwnerRef owner;
        Callback callback;
    };

    std::vector<std::shared_ptr<Listener>> _listeners;
    std::shared_ptr<TaskAnswer<T...>> _next;  // Null if Next was not called since the last Raise.
};

// Raised when a task has failed and nothing has awaited it. All apps of the process hear it, as with the log.
inline Event<std::exception_ptr> unawaitedFailure;

template <typename... T>
Event<T...>::~Event() {
    if (_next) TaskState::FinishAbsent(std::move(_next));
}

template <typename... T>
void Event<T...>::Listen(const Owner& owner, Callback callback) {
    Erase(owner);
    _listeners.push_back(std::make_shared<Listener>(Listener{owner, std::move(callback)}));
}

template <typename... T>
void Event<T...>::Erase(const Owner& owner) {
    std::erase_if(_listeners, [erased = OwnerRef(owner)](const auto& listener) {
        if (listener->owner == erased) listener->owner = {};  // A running Raise may still hold it.
        return !listener->owner.Alive();
    });
}

template <typename... T>
bool Event<T...>::HasListeners() const {
    for (const auto& listener : _listeners) {
        if (listener->owner.Alive()) return true;
    }
    return _next != nullptr;
}

template <typename... T>
Task<T...> Event<T...>::Next() {
    if (!_next) _next = std::make_shared<TaskAnswer<T...>>();
    return Task<T...>(_next);
}

template <typename... T>
void Event<T...>::Raise(const T&... answer) {
    auto next = std::move(_next);
    const auto listeners = _listeners;
    for (const auto& listener : listeners) {
        if (listener->owner.Alive()) Guarded("A listener failed", [&] { listener->callback(answer...); });
    }
    if (!next) return;
    (next->value.emplace(answer), ...);
    TaskState::Finish(std::move(next));
}
