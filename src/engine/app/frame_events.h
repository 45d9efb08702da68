#pragma once

#include "engine/event/event_bus.h"

// Raised on the scene's bus when the camera has its final place for this frame.
struct ON_CAMERA_SETTLED : EventWithout {};
