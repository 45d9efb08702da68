#pragma once

#include "engine/math/vector.h"
#include "engine/object/object.h"

// Enter and Exit are the mouse's alone. Submit is a click without a pointer.
enum class PointerEvent { Enter, Exit, Down, Up, Click, Submit, BeginDrag, Drag, EndDrag, Wheel };

// A finger or the mouse. Places are pixels of the screen.
struct PointerData {
    static constexpr int Mouse = -1;

    int finger = Mouse;
    Vector2 position;
    Vector2 delta;  // Since the last frame.
    Vector2 pressPosition;
    float wheel = 0;  // Notches; above 0 towards the player.
    bool dragging = false;
    Ref<Object> hit;  // The foremost graphic under it.
};

// A second base of components that answer pointers. An event goes from the graphic that was hit up to the first object
// with a handler that takes it; there all that take it hear it.
//
// A handler that takes Down or Click is pressed, and gets Up: at the release, or when another begins to drag. A
// click needs no drag and the release over the same object, unless that has moved away from under a finger at rest. A
// handler that takes BeginDrag gets the rest of the drag.
class PointerHandler {
public:
    virtual bool Takes(PointerEvent event, const PointerData& pointer) const = 0;
    virtual void OnPointer(PointerEvent event, const PointerData& pointer) = 0;

protected:
    ~PointerHandler() = default;
};
