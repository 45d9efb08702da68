#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/base/guarded.h"
#include "engine/task/task.h"

// What one object answers again and again: Event<Order> with an answer each time, Event<> without.
// What the whole match or the whole interface must hear goes over its EventBus.
template <typename... T>
class Event {
public:
    using Callback = std::function<void(const T&...)>;

    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;
    ~Event();

    // Hears every answer until the owner ends, after the earlier listeners. An owner has one callback: a second
    // replaces the first.
    void Listen(const Owner& owner, Callback callback);
    void Erase(const Owner& owner);
    bool HasListeners() const;

    // Completes with the next answer. Use Listen to hear every one.
    Task<T...> Next();

    // Listeners may come, go and end the event meanwhile. One that fails is logged; the others still hear.
    void Raise(const T&... answer);

private:
    struct Listener {
        OwnerRef owner;
        Callback callback;
    };

    std::vector<std::shared_ptr<Listener>> _listeners;
    std::shared_ptr<TaskAnswer<T...>> _next;  // From the first call of Next on.
};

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
        if (listener->owner == erased) listener->owner = {};  // It may be about to be called.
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
