/*
 * Keeps member functions of different classes and signatures in one map, and finds them again by
 * name, argument types and component. Register wraps each listed method in a Call that takes a
 * plain Component&, and std::any hides the Call's type until Find asks for it.
 */
#pragma once

#include <any>
#include <functional>
#include <string>
#include <unordered_map>

#include "engine/object/component.h"

// Member functions that JSON templates can connect to events. Classes list them with HANDLERS.
class Handlers {
public:
    // The handlers of T also work for derived classes.
    template <std::derived_from<Component> T>
    void Register();

    template <typename... Arguments>
    using Call = std::function<void(Component& component, const Arguments&... arguments)>;

    // The component's handler with this name and these arguments, or null.
    template <typename... Arguments>
    const Call<Arguments...>* Find(const std::string& name, const Component& component) const;

private:
    struct Handler {
        // Must be true before call is used on a component, because call casts without a check.
        bool (*fits)(const Component& component);
        std::any call;
    };

    template <auto Method, FieldMark Mark>
    void Add(Field<Method, Mark> handler) {
        _handlers.emplace(handler.name, MakeHandler(Method));
    }
    template <typename T, typename... Arguments>
    static Handler MakeHandler(void (T::*method)(Arguments...));

    // Several classes may use the same handler name, so one name can have several entries.
    std::unordered_multimap<std::string, Handler> _handlers;
};

template <std::derived_from<Component> T>
void Handlers::Register() {
    // A class that only inherits its HandlersOwner is skipped; the base's handlers fit it anyway.
    if constexpr (requires { requires std::is_same_v<typename T::HandlersOwner, T>; }) {
        T::NamedHandlers().ForEach([this](auto handler) { this->Add(handler); });
    }
}

template <typename T, typename... Arguments>
Handlers::Handler Handlers::MakeHandler(void (T::*method)(Arguments...)) {
    return {[](const Component& component) { return dynamic_cast<const T*>(&component) != nullptr; },
            Call<std::decay_t<Arguments>...>([method](Component& component, auto&... arguments) {
                (static_cast<T&>(component).*method)(arguments...);
            })};
}

// FieldReader stores the returned pointer in listeners, so this object must outlive them. Later
// registrations do not move the entries.
template <typename... Arguments>
const Handlers::Call<Arguments...>* Handlers::Find(const std::string& name, const Component& component) const {
    const auto [first, last] = _handlers.equal_range(name);
    for (auto handler = first; handler != last; ++handler) {
        // Gives null, not an exception, if the handler has other argument types.
        const auto* call = std::any_cast<Call<Arguments...>>(&handler->second.call);
        if (call && handler->second.fits(component)) return call;
    }
    return nullptr;
}
