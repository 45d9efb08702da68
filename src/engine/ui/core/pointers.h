#pragma once

#include <vector>

#include "engine/base/scope.h"
#include "engine/screen/input.h"
#include "engine/task/event.h"
#include "engine/ui/core/anchor.h"
#include "engine/ui/core/pointer_handler.h"

class Canvases;
class Screen;

// Sends the events of fingers and of the mouse to the elements under them. PointerHandler describes the rules.
class Pointers {
public:
    explicit Pointers(Scope& app);

    void Route(const Input& input);

    // The position of the first finger, or of the mouse if it was used last.
    Vector2 Position() const { return _position; }

    // Whether the mouse has been used since a finger last touched the screen.
    bool UsesMouse() const { return _usesMouse; }

    // Raised at every press, before the handlers are called.
    Event<PointerData> pressed;
    const PointerData& LastPress() const { return _lastPress; }

    // Sends a finger's press on to an object behind the pressed one.
    void PassPressOn(int finger, Ref<Object> behind);

    // Returns `hit` if it takes the event, otherwise its nearest ancestor that does. Null if there is none.
    static Ref<Object> TakerOf(PointerEvent event, Ref<Object> hit, const PointerData& pointer);

    // Whether `object` should take this drag. True if the drag goes along `axis`, or if no object above would take it.
    static bool IsDragFor(const Object& object, Axis axis, const PointerData& pointer);

    // Calls the object's handlers that take the event.
    // An object that is inactive, or closed to pointers by its ElementState, only gets Exit, Up and EndDrag.
    static void Execute(PointerEvent event, Ref<Object> object, const PointerData& pointer);

private:
    struct Press {
        PointerData pointer;
        Ref<Object> pressed, dragged;
        Vector3 pressedAt;   // The position of `pressed` when the press began.
        bool moved = false;  // Far enough for a drag.
    };

    void RouteMouse(const Input& input);
    void RouteFinger(int finger, TouchPhase phase, Vector2 position);
    void Begin(int finger, Vector2 position);
    void Move(Press& press, Vector2 position);
    void End(const Press& press, bool mayClick);
    bool IsClick(const Press& press, const PointerData& pointer) const;
    void Hover(const PointerData& mouse);

    const Canvases& _canvases;
    const Screen& _screen;
    std::vector<Press> _presses;
    PointerData _lastPress;
    Vector2 _position;
    Ref<Object> _underMouse, _hovered;
    bool _usesMouse = false;
    Vector2 _mousePosition;
};
