#pragma once

#include <functional>
#include <utility>

#include "engine/base/owner.h"

// Wraps a callback so that it does nothing after the owner's end.
inline std::function<void()> WhileAlive(OwnerRef owner, std::function<void()> action) {
    return [owner = std::move(owner), action = std::move(action)] {
        if (owner.Alive()) action();
    };
}
