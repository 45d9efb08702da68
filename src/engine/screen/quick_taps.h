#pragma once

#include <optional>

#include "engine/screen/input.h"

// If taps began and ended in this frame, returns a second input, in which they end.
// Handle `input` before this call, and the returned input after it.
std::optional<Input> EndQuickTaps(Input& input);
