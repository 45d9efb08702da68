#pragma once

#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/base/guarded.h"
#include "engine/base/owner.h"
#include "engine/base/type_index.h"

// An event is a type that names its argument:
//
//     struct ON_BUILDING_FINISH : EventWith<OnBuildingFinishArg> {};
//     struct ON_GAME_INITIALIZED : EventWithout {};
template <typename T>
struct EventWith {
    using Argument = T;
    using Callback = std::function<void(T&)>;
};
struct EventWithout {
    using Argument = void;
    using Callback = std::function<void()>;
};

// Calls all listeners of an event, even if one throws. The app, each scene and each match have their own bus.
class EventBus {
public:
    EventBus() = default;
    EventBus(const EventBus&) = delete;
    EventBus& operator=(const EventBus&) = delete;

    // Listens until the owner ends. A second callback for the same event replaces the owner's first.
    template <typename Event>
    void Listen(const Owner& owner, typename Event::Callback callback);

    template <typename Event>
    void Erase(const Owner& owner);

    // All listeners get the same argument and may write an answer into it.
    template <typename Event, typename Argument = typename Event::Argument>
    requires(!std::is_void_v<Argument>) void Dispatch(Argument& argument) const;

    template <typename Event>
    requires(std::is_void_v<typename Event::Argument>) void Dispatch() const;

    // Dispatches an event and returns its argument, which is unchanged if no listener has answered.
    template <typename Event, typename Argument = typename Event::Argument>
    Argument Ask(Argument argument = {}) const {
        Dispatch<Event>(argument);
        return argument;
    }

private:
    struct Listener {
        virtual ~Listener() = default;
        OwnerRef owner;
        uint64_t since = 0;  // Dispatches with a lower number skip this listener.
    };
    template <typename Event>
    struct ListenerOf : Listener {
        typename Event::Callback callback;
    };
    struct Listeners {
        std::vector<std::unique_ptr<Listener>> places;
        std::vector<size_t> freed;
    };

    template <typename Event, typename... Arguments>
    void Call(Arguments&... arguments) const;
    void Listen(uint32_t event, std::unique_ptr<Listener> listener);
    void Erase(uint32_t event, const OwnerRef& owner);
    void Free(Listeners& listeners, size_t place) const;
    void RemoveEnded(Listeners& listeners) const;
    static std::string FailureHeading(const std::type_info& event);

    mutable std::vector<std::unique_ptr<Listeners>> _events;  // By type index.
    mutable std::vector<std::unique_ptr<Listener>> _retired;  // Removed, but perhaps still running.
    mutable uint64_t _calls = 0;
    mutable int _depth = 0;
};

template <typename Event>
void EventBus::Listen(const Owner& owner, typename Event::Callback callback) {
    auto listener = std::make_unique<ListenerOf<Event>>();
    listener->owner = owner;
    listener->callback = std::move(callback);
    Listen(TypeIndexes<EventBus>::Of<Event>(), std::move(listener));
}

template <typename Event>
void EventBus::Erase(const Owner& owner) {
    Erase(TypeIndexes<EventBus>::Of<Event>(), owner);
}

template <typename Event, typename Argument>
requires(!std::is_void_v<Argument>) void EventBus::Dispatch(Argument& argument) const { Call<Event>(argument); }

template <typename Event>
requires(std::is_void_v<typename Event::Argument>) void EventBus::Dispatch() const { Call<Event>(); }

template <typename Event, typename... Arguments>
void EventBus::Call(Arguments&... arguments) const {
    const uint32_t event = TypeIndexes<EventBus>::Of<Event>();
    if (event >= _events.size() || !_events[event]) return;
    Listeners& listeners = *_events[event];
    const uint64_t call = ++_calls;
    bool someEnded = false;
    ++_depth;
    for (size_t place = 0; place < listeners.places.size(); ++place) {
        auto* listener = static_cast<ListenerOf<Event>*>(listeners.places[place].get());
        if (!listener || listener->since > call) continue;
        if (!listener->owner.Alive()) {
            someEnded = true;
            continue;
        }
        if (!listener->callback) continue;
        Guarded([] { return FailureHeading(typeid(Event)); }, [&] { listener->callback(arguments...); });
    }
    --_depth;
    if (someEnded) RemoveEnded(listeners);
    if (_depth == 0 && !_retired.empty()) _retired.clear();
}
