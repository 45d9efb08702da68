#pragma once

#include <any>
#include <functional>
#include <string>
#include <unordered_map>

#include "engine/object/component.h"

// Member functions of components that data can name: what a template connects to a button, what an animation calls.
// Each wing registers its own when the app starts:
//
//     handlers.Register("Close", &UIViewBase::Close);  // For all that derive from UIViewBase.
class Handlers {
public:
    template <std::derived_from<Component> T, typename... Arguments>
    void Register(const std::string& name, void (T::*handler)(Arguments...));

    template <typename... Arguments>
    using Call = std::function<void(Component& component, const Arguments&... arguments)>;

    // The handler of this name that the component has for these arguments, or none.
    template <typename... Arguments>
    const Call<Arguments...>* Find(const std::string& name, const Component& component) const;

private:
    struct Handler {
        bool (*fits)(const Component& component);
        std::any call;
    };
    std::unordered_multimap<std::string, Handler> _handlers;
};

template <std::derived_from<Component> T, typename... Arguments>
void Handlers::Register(const std::string& name, void (T::*handler)(Arguments...)) {
    const auto fits = [](const Component& component) { return dynamic_cast<const T*>(&component) != nullptr; };
    _handlers.emplace(
        name, Handler{fits, Call<std::decay_t<Arguments>...>([handler](Component& component, auto&... arguments) {
                          (static_cast<T&>(component).*handler)(arguments...);
                      })});
}

template <typename... Arguments>
const Handlers::Call<Arguments...>* Handlers::Find(const std::string& name, const Component& component) const {
    const auto [first, last] = _handlers.equal_range(name);
    for (auto handler = first; handler != last; ++handler) {
        const auto* call = std::any_cast<Call<Arguments...>>(&handler->second.call);
        if (call && handler->second.fits(component)) return call;
    }
    return nullptr;
}
