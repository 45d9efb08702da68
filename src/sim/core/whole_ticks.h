#pragma once

#include "sim/math/fix.h"

// How long a rule really waits if it has to wait for `time`: a wait ends with a tick.
constexpr Fix InWholeTicks(Fix time) {
    const int64_t tick = Fix::PointOne.Raw();
    return Fix::FromRaw((time.Raw() + tick - 1) / tick * tick);
}
