#pragma once

#include "engine/template/component_types.h"
#include "engine/template/handlers.h"

// Lets templates use these component classes and their HANDLERS:
//
//     RegisterAll<ConfirmView, HintText>(components, handlers);
//
// An abstract class only registers its handlers.
template <std::derived_from<Component>... T>
void RegisterAll(ComponentTypes& components, Handlers& handlers) {
    const auto registerOne = [&]<typename One>(std::type_identity<One>) {
        if constexpr (!std::is_abstract_v<One>) components.Register<One>();
        handlers.Register<One>();
    };
    (registerOne(std::type_identity<T>{}), ...);
}
