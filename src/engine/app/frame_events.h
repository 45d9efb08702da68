#pragma once

#include "engine/event/event_bus.h"

// Raised on the scene's bus after the late updates, when the camera has its final place for this frame. Things that are
// pinned to the world move now, so it does not matter which components started first.
struct ON_CAMERA_SETTLED : EventWithout {};
