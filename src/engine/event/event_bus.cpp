#include "engine/event/event_bus.h"

#include "engine/base/type_name.h"

void EventBus::Listen(uint32_t event, std::unique_ptr<Listener> listener) {
    if (event >= _events.size()) _events.resize(event + 1);
    if (!_events[event]) _events[event] = std::make_unique<Listeners>();
    Listeners& listeners = *_events[event];
    RemoveEnded(listeners);
    listener->since = _calls + 1;
    for (auto& place : listeners.places) {
        if (place && place->owner == listener->owner) {
            std::swap(place, listener);
            _retired.push_back(std::move(listener));
            return;
        }
    }
    if (listeners.freed.empty()) {
        listeners.places.push_back(std::move(listener));
    } else {
        listeners.places[listeners.freed.back()] = std::move(listener);
        listeners.freed.pop_back();
    }
}

void EventBus::Erase(uint32_t event, const OwnerRef& owner) {
    if (event >= _events.size() || !_events[event]) return;
    Listeners& listeners = *_events[event];
    for (size_t place = 0; place < listeners.places.size(); ++place) {
        if (listeners.places[place] && listeners.places[place]->owner == owner) return Free(listeners, place);
    }
}

void EventBus::Free(Listeners& listeners, size_t place) const {
    _retired.push_back(std::move(listeners.places[place]));
    listeners.freed.push_back(place);
    if (listeners.freed.size() == listeners.places.size() && _depth == 0) {
        listeners.places.clear();
        listeners.freed.clear();
    }
    if (_depth == 0) _retired.clear();
}

void EventBus::RemoveEnded(Listeners& listeners) const {
    for (size_t place = 0; place < listeners.places.size(); ++place) {
        if (listeners.places[place] && !listeners.places[place]->owner.Alive()) Free(listeners, place);
    }
}

std::string EventBus::FailureHeading(const std::type_info& event) {
    return "【Event Dispatch Error】" + TypeName(event);
}
