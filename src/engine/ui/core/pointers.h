#pragma once

#include <vector>

#include "engine/base/scope.h"
#include "engine/screen/input.h"
#include "engine/task/event.h"
#include "engine/ui/core/anchor.h"
#include "engine/ui/core/pointer_handler.h"

class Canvases;
class Screen;

// Brings fingers and the mouse to the elements under them, as PointerHandler tells. The app has one.
class Pointers {
public:
    explicit Pointers(Scope& app);

    // Once a frame.
    void Route(const Input& input);

    // Of the first finger, or else of the mouse.
    Vector2 Position() const { return _position; }

    // When false, ignore the mouse's place: there is no mouse, or a finger has come since it last moved.
    bool UsesMouse() const { return _usesMouse; }

    // Each press, wherever it lands and before its handlers: for what closes or loses the focus at a press elsewhere.
    Event<PointerData> pressed;
    const PointerData& LastPress() const { return _lastPress; }

    // Hands a finger's press on to what lies behind the pressed element. From now on all is as if that had been hit.
    void PassPressOn(int finger, Ref<Object> behind);

    // The object itself or the first above it that takes the event.
    static Ref<Object> TakerOf(PointerEvent event, Ref<Object> hit, const PointerData& pointer);

    // For what is dragged along one axis only: a drag across that is left to handlers above.
    static bool IsDragFor(const Object& object, Axis axis, const PointerData& pointer);

    // Tells the object's handlers. In a group that is not interactable they hear only the end of what has begun.
    static void Execute(PointerEvent event, Ref<Object> object, const PointerData& pointer);

private:
    struct Press {
        PointerData pointer;
        Ref<Object> pressed, dragged;
        Vector3 pressedAt;   // Where `pressed` was then.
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
