#pragma once

#include <functional>
#include <utility>

#include "engine/base/owner.h"

// Wraps a callback that may be called after the owner's end, for example by a dialog. After that end, it does nothing.
inline std::function<void()> WhileAlive(OwnerRef owner, std::function<void()> action) {
    return [owner = std::move(owner), action = std::move(action)] {
        if (owner.Alive()) action();
    };
}
