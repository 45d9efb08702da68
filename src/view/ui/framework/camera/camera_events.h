#pragma once

#include <functional>

#include "engine/event/event_bus.h"
#include "engine/math/vector.h"

// Events to and from the camera, on the scene's bus.

// Moves the camera to a place: the same as CameraHolder::CameraFocusOnPos.
struct CameraFocusOnPositionArg {
    Vector3 Position;
    bool Animate = true;
    std::function<void()> FinishedCall;
    float TargetDistance = -1;
};
struct CAMERA_FOCUS_ON_POSITION : EventWith<const CameraFocusOnPositionArg> {};

// Raised when the view moves for any reason, or when the player turns it.
struct ON_CAMERA_MOVED : EventWithout {};

// Raised when the player drags the view, or returns to his headquarters.
struct ON_MANUALLY_MOVE_CAMERA : EventWithout {};
struct ON_CAMERA_DRAG_ENDED : EventWithout {};
struct ON_HELD_VIEW_PULLED : EventWithout {};  // The player tried to move a view that is held.
struct ON_CAMERA_ROTATED : EventWithout {};    // Only raised when the player turns the view.
struct ON_CAMERA_ZOOMED : EventWithout {};     // Also raised when the game zooms.
