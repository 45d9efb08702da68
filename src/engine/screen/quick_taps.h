#pragma once

#include <optional>

#include "engine/screen/input.h"

// Returns a second input, which ends the taps that began and ended in this frame. Null if there are none. Handle
// `input` before this call, and the returned input after it.
std::optional<Input> EndQuickTaps(Input& input);
