#pragma once

#include <optional>

#include "engine/screen/input.h"

// Returns the ends of all taps that began and ended in this frame, or nullopt if there are none. Call it after routing
// `input`, and route the result at once.
std::optional<Input> EndQuickTaps(Input& input);
