#pragma once

#include <optional>

#include "engine/screen/input.h"

// Parts the taps that begin and end in one frame: `input` keeps their beginnings, and the result has their ends, to be
// routed right after it. By the next frame something else may lie there. Nullopt if there are none.
std::optional<Input> EndQuickTaps(Input& input);
