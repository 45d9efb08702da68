#pragma once

#include <exception>
#include <string_view>

#include "engine/base/log.h"

// Runs one step of a tick. Should it fail, that is logged and the match goes on, alike on every peer.
template <typename Step>
void Guarded(std::string_view name, Step&& step) {
    try {
        step();
    } catch (const std::exception& failure) {
        LogError("{} failed: {}", name, failure.what());
    }
}
