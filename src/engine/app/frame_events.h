#pragma once

#include "engine/event/event_bus.h"

// On the scene's bus, after the late updates: the camera stands where this frame will be drawn from. What is pinned to
// the world moves now, whether it started before the camera's rig or after it.
struct ON_CAMERA_SETTLED : EventWithout {};
