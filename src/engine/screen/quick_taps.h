#pragma once

#include <optional>

#include "engine/screen/input.h"

// Splits taps that begin and end in one frame: `input` keeps the beginnings, and the result has the ends. Route it
// right after `input`, because by the next frame, something else may be at that place. Nullopt without such taps.
std::optional<Input> EndQuickTaps(Input& input);
