#pragma once

#include "engine/math/vector.h"
#include "engine/object/object.h"

// Only the mouse causes Enter and Exit. Submit is a click without a pointer.
enum class PointerEvent { Enter, Exit, Down, Up, Click, Submit, BeginDrag, Drag, EndDrag, Wheel };

// A finger or the mouse. Positions are in pixels of the screen.
struct PointerData {
    static constexpr int Mouse = -1;

    int finger = Mouse;
    Vector2 position;
    Vector2 delta;  // Since the last frame.
    Vector2 pressPosition;
    float wheel = 0;  // In notches. Positive towards the player.
    bool dragging = false;
    Ref<Object> hit;  // The foremost object under the pointer; when a drag begins, the pressed one.
};

// A second base class for components that react to pointers. An event goes up from the graphic that was hit to the
// first object with a handler that takes it. There, all handlers that take it are called.
//
// The object that takes Down or Click is also offered Up: at the release, or when another object begins to drag. A
// click needs a release over the same object and no drag. An object that has moved away from under a resting finger is
// clicked, too. The object that takes BeginDrag is offered the rest of the drag.
class PointerHandler {
public:
    virtual bool Takes(PointerEvent event, const PointerData& pointer) const = 0;
    virtual void OnPointer(PointerEvent event, const PointerData& pointer) = 0;

protected:
    ~PointerHandler() = default;
};
