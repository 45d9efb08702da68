#pragma once

#include "engine/event/event_bus.h"

// Raised on the scene's bus after the late updates, when the camera has its final place for this frame. Listeners place
// what depends on the camera, such as a label above a building.
struct ON_CAMERA_SETTLED : EventWithout {};
