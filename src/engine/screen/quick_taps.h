#pragma once

#include <optional>

#include "engine/screen/input.h"

// For taps that begin and end in one frame. Call this after routing `input`: the result reports the ends of these taps.
// Route it at once, because by the next frame, something else may be at that place. Nullopt without such taps.
std::optional<Input> EndQuickTaps(Input& input);
