#pragma once

#include <optional>

#include "engine/screen/input.h"

// For fingers and the mouse that went down and up in this frame: their ends, to be told right after it. In the next
// frame something else may lie there. `input` keeps them for this frame, and does not tell them again.
std::optional<Input> EndQuickTaps(Input& input);
