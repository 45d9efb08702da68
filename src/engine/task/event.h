#pragma once

#include <functional>
#include <tuple>

#include "engine/event/event_bus.h"
#include "engine/task/task.h"

// What one object answers again and again: Event<Order> with an answer each time, Event<> without.
// What the whole match or the whole interface must hear goes over its EventBus.
template <typename... T>
class Event {
public:
    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;
    ~Event();

    // Hears every answer until the owner ends. An owner has one callback; a second replaces the first.
    void Listen(const Owner& owner, std::function<void(const T&...)> callback);
    void Erase(const Owner& owner) { _listeners.Erase<Raised>(owner); }

    // Done with the next answer. Who must not miss any listens instead.
    Task<T...> Next();

    void Raise(const T&... answer);

private:
    struct Raised : EventWith<const std::tuple<const T&...>> {};

    EventBus _listeners;
    std::shared_ptr<TaskAnswer<T...>> _next;  // Once somebody has asked for it.
};

template <typename... T>
Event<T...>::~Event() {
    if (_next) TaskState::FinishAbsent(std::move(_next));
}

template <typename... T>
void Event<T...>::Listen(const Owner& owner, std::function<void(const T&...)> callback) {
    _listeners.Listen<Raised>(owner, [=](const auto& answer) { std::apply(callback, answer); });
}

template <typename... T>
Task<T...> Event<T...>::Next() {
    if (!_next) _next = std::make_shared<TaskAnswer<T...>>();
    return Task<T...>(_next);
}

template <typename... T>
void Event<T...>::Raise(const T&... answer) {
    auto next = std::move(_next);
    const std::tuple<const T&...> answers(answer...);
    _listeners.Dispatch<Raised>(answers);
    if (!next) return;
    ((next->value = answer), ...);
    TaskState::Finish(std::move(next));  // Last, for it may end this event.
}
