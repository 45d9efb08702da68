#pragma once

#include <functional>
#include <utility>

#include "engine/base/owner.h"

// For whoever may call after the owner's end, such as a dialog or another thread: then nothing happens.
inline std::function<void()> WhileAlive(OwnerRef owner, std::function<void()> action) {
    return [owner = std::move(owner), action = std::move(action)] {
        if (owner.Alive()) action();
    };
}
