#pragma once

#include <exception>

#include "engine/base/log.h"
#include "engine/base/type_name.h"

// Runs one step of a tick. Should it fail, that is logged under its type's name and the match goes on, alike on every
// peer.
template <typename Step>
void Guarded(const std::type_info& what, Step&& step) {
    try {
        step();
    } catch (const std::exception& failure) {
        LogError("{} failed: {}", TypeName(what), failure.what());
    }
}
