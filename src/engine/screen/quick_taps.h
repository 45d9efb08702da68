#pragma once

#include <optional>

#include "engine/screen/input.h"

// If taps began and ended in this frame, returns a second input, in which they end. Otherwise returns nullopt. Route
// `input` first, then call this and route the result.
std::optional<Input> EndQuickTaps(Input& input);
