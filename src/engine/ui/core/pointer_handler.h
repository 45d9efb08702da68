#pragma once

#include "engine/math/vector.h"
#include "engine/object/object.h"

// Fingers cause no Enter. Submit is a click that comes from code, for example for the back key.
enum class PointerEvent { Enter, Exit, Down, Up, Click, Submit, BeginDrag, Drag, EndDrag, Wheel };

// A finger or the mouse. Positions are in pixels of the screen.
struct PointerData {
    static constexpr int Mouse = -1;

    int finger = Mouse;
    Vector2 position;
    Vector2 delta;  // During a drag: the way since the last frame.
    Vector2 pressPosition;
    float wheel = 0;  // In notches. Positive towards the player.
    bool dragging = false;
    Ref<Object> hit;  // The object under the pointer; when a drag begins, the pressed one.
};

// A second base class for components that react to pointers.
// An event goes to the object that was hit. If that does not take the event, its parent is next, and so on.
//
// Down, Up and Click go to one object: the first that takes Down or Click.
// Only an object that takes BeginDrag gets Drag and EndDrag. A drag ends without a click.
class PointerHandler {
public:
    virtual bool Takes(PointerEvent event, const PointerData& pointer) const = 0;
    virtual void OnPointer(PointerEvent event, const PointerData& pointer) = 0;

protected:
    ~PointerHandler() = default;
};
