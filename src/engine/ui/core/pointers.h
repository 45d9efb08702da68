#pragma once

#include <vector>

#include "engine/base/scope.h"
#include "engine/screen/input.h"
#include "engine/task/event.h"
#include "engine/ui/core/anchor.h"
#include "engine/ui/core/pointer_handler.h"

class Canvases;
class Screen;

// Sends fingers and the mouse to the elements under them. PointerHandler describes the rules. The app has one Pointers.
class Pointers {
public:
    explicit Pointers(Scope& app);

    // Called in each frame.
    void Route(const Input& input);

    // Of the first finger, or of the mouse if there is no finger.
    Vector2 Position() const { return _position; }

    // If false, ignore the mouse's position: there is no mouse, or a finger has touched since it last moved.
    bool UsesMouse() const { return _usesMouse; }

    // Raised at every press, before its handlers. For things that close or lose the focus at a press elsewhere.
    Event<PointerData> pressed;
    const PointerData& LastPress() const { return _lastPress; }

    // Sends a finger's press on to an object behind the pressed one. From now on, that object counts as hit.
    void PassPressOn(int finger, Ref<Object> behind);

    // `hit`, or the first object above it that takes the event.
    static Ref<Object> TakerOf(PointerEvent event, Ref<Object> hit, const PointerData& pointer);

    // For a control that is dragged along one axis. False if the drag goes across, and a handler above takes it.
    static bool IsDragFor(const Object& object, Axis axis, const PointerData& pointer);

    // Calls the object's handlers. If its group is not interactable, they only get the end of what has begun.
    static void Execute(PointerEvent event, Ref<Object> object, const PointerData& pointer);

private:
    struct Press {
        PointerData pointer;
        Ref<Object> pressed, dragged;
        Vector3 pressedAt;   // The position of `pressed` at that time.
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
