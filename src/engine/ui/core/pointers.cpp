/*
 * Turns each frame's touches and mouse state into pointer events. A finger's phase leads through
 * RouteFinger to Begin, Move and End, which keep one Press per finger in `_presses`; the mouse
 * takes the same path as finger PointerData::Mouse. A raycast finds the object that is hit,
 * TakerOf climbs to the nearest one that takes the event, and Execute calls its handlers. Hovering
 * and the wheel need no press.
 */
#include "engine/ui/core/pointers.h"

#include <algorithm>
#include <cmath>
#include <typeinfo>
#include <utility>

#include "engine/screen/screen.h"
#include "engine/ui/core/canvases.h"

namespace {

constexpr float DragThreshold = 10.0f / 720;  // A share of the screen's height.

PointerHandler* HandlerThatTakes(PointerEvent event, const Ref<Component>& component, const PointerData& pointer) {
    auto* handler = dynamic_cast<PointerHandler*>(component.TryGet());
    return handler && component->IsEnabled() && handler->Takes(event, pointer) ? handler : nullptr;
}

bool TakesPointer(const Object& object, PointerEvent event, const PointerData& pointer) {
    return std::ranges::any_of(object.GetAll<Component>(), [&](const Ref<Component>& component) {
        return HandlerThatTakes(event, component, pointer) != nullptr;
    });
}

// Down and Click are asked together at each level, so a child that takes only Click comes before a
// parent that takes Down.
Ref<Object> PressedThrough(Ref<Object> object, const PointerData& pointer) {
    for (; object; object = object->Parent()) {
        if (TakesPointer(*object, PointerEvent::Down, pointer) || TakesPointer(*object, PointerEvent::Click, pointer))
            break;
    }
    return object;
}

bool AnswersPointers(Object& object) {
    if (!object.IsActive()) return false;
    const ElementState state = RectTransform::Of(object).State();
    return state.interactable && state.blocksRaycasts;
}

}  // namespace

Pointers::Pointers(Scope& app) : _canvases(app.Need<Canvases>()), _screen(app.Need<Screen>()) {}

void Pointers::Route(const Input& input) {
    // Once the mouse has moved, is held or scrolls, this stays true until a frame with touches. It
    // is set before any event is sent, as is `_position`, so handlers read the values of this
    // frame.
    _usesMouse = input.touches.empty() &&
                 (_usesMouse || input.mousePosition != _mousePosition || input.mouseHeld || input.wheel != 0);
    _mousePosition = input.mousePosition;
    if (!input.touches.empty()) _position = input.touches[0].position;
    if (_usesMouse) _position = input.mousePosition;

    for (const Touch& touch : input.touches) RouteFinger(touch.finger, touch.phase, touch.position);
    RouteMouse(input);
}

Ref<Object> Pointers::TakerOf(PointerEvent event, Ref<Object> hit, const PointerData& pointer) {
    while (hit && !TakesPointer(*hit, event, pointer)) hit = hit->Parent();
    return hit;
}

// A way of (30, 10) is a horizontal drag, since 30 > 10. Equal parts count for neither axis; then
// only the lack of a taker above makes this true.
bool Pointers::IsDragFor(const Object& object, Axis axis, const PointerData& pointer) {
    const Vector2 way = pointer.position - pointer.pressPosition;
    return std::abs(Along(axis, way)) > std::abs(Along(Across(axis), way)) ||
           !TakerOf(PointerEvent::BeginDrag, object.Parent(), pointer);
}

void Pointers::Execute(PointerEvent event, Ref<Object> object, const PointerData& pointer) {
    // Ending events also reach an object that was closed to pointers in the meantime, so that it
    // can leave its pressed, dragged or hovered state.
    const bool isEnd = event == PointerEvent::Up || event == PointerEvent::EndDrag || event == PointerEvent::Exit;
    if (!object || !(isEnd || AnswersPointers(*object))) return;
    for (const Ref<Component>& component : object->GetAll<Component>()) {
        if (PointerHandler* handler = HandlerThatTakes(event, component, pointer)) {
            Guarded(typeid(*handler), [&] { handler->OnPointer(event, pointer); });
        }
    }
}

void Pointers::RouteMouse(const Input& input) {
    TouchPhase phase = input.mouseHeld ? TouchPhase::Moved : TouchPhase::Canceled;
    // Only a release with focus and in the foreground is Ended. Any other end of holding stays
    // Canceled, which sends Up but no Click.
    if (input.mouseReleased && input.hasFocus && !input.inBackground) phase = TouchPhase::Ended;
    // With both in one frame, a press that is still open gets its end here first. The Began below
    // would end it without a click.
    if (input.mousePressed && input.mouseReleased) RouteFinger(PointerData::Mouse, phase, input.mousePosition);
    RouteFinger(PointerData::Mouse, input.mousePressed ? TouchPhase::Began : phase, input.mousePosition);

    PointerData mouse;
    mouse.position = input.mousePosition;
    mouse.wheel = input.wheel;
    // While fingers are in use the hit stays null, so Hover sends Exit to whatever was hovered.
    if (_usesMouse) mouse.hit = _canvases.Raycast(mouse.position);
    Hover(mouse);
    if (input.wheel != 0) Execute(PointerEvent::Wheel, TakerOf(PointerEvent::Wheel, mouse.hit, mouse), mouse);
}

void Pointers::RouteFinger(int finger, TouchPhase phase, Vector2 position) {
    const auto press = std::ranges::find(_presses, finger, [](const Press& one) { return one.pointer.finger; });
    if (press != _presses.end()) {
        // The last position counts before the press ends. A Began for an open press belongs to a
        // new press, so its position must not move the old one.
        if (phase != TouchPhase::Began) Move(*press, position);
        if (phase == TouchPhase::Moved || phase == TouchPhase::Stationary) return;
        End(*press, phase == TouchPhase::Ended);
        _presses.erase(press);
    }
    if (phase == TouchPhase::Began) Begin(finger, position);
}

void Pointers::Begin(int finger, Vector2 position) {
    Press press;
    press.pointer.finger = finger;
    press.pointer.position = press.pointer.pressPosition = position;
    press.pointer.hit = _canvases.Raycast(position);
    _lastPress = press.pointer;
    pressed.Raise(press.pointer);
    _presses.push_back(press);
    PassPressOn(finger, press.pointer.hit);
}

// The finger needs an open press in `_presses`, which is why Begin adds it before this call.
void Pointers::PassPressOn(int finger, Ref<Object> behind) {
    Press& press = *std::ranges::find(_presses, finger, [](const Press& one) { return one.pointer.finger; });
    press.pointer.hit = behind;
    const Ref<Object> target = PressedThrough(behind, press.pointer);
    // An object that takes the press but is closed to pointers swallows it: the search does not go
    // on to its parents.
    press.pressed = target && AnswersPointers(*target) ? target : Ref<Object>();
    if (press.pressed) press.pressedAt = press.pressed->Position();
    // The handlers get a copy, because one that calls PassPressOn again overwrites
    // `press.pointer.hit`. Nothing may touch the press after this call, or it would undo such a
    // change.
    Execute(PointerEvent::Down, press.pressed, PointerData(press.pointer));
}

void Pointers::Move(Press& press, Vector2 position) {
    PointerData& pointer = press.pointer;
    pointer.delta = position - pointer.position;
    pointer.position = position;
    // On a screen 1440 pixels high, the pointer must move more than 20 pixels from where it was
    // pressed.
    if (!press.moved && Distance(position, pointer.pressPosition) > DragThreshold * float(_screen.Height())) {
        // Set before the search, so a drag is offered once per press. If nobody takes it, the
        // press can still become a click.
        press.moved = true;
        // `hit` is still the object that was pressed.
        const Ref<Object> taker = TakerOf(PointerEvent::BeginDrag, pointer.hit, pointer);
        if (!taker || !AnswersPointers(*taker)) return;
        press.dragged = taker;
        pointer.dragging = true;
        // The pressed object gives way to the dragged one. It gets its Up now and is forgotten, so
        // End sends it neither a second Up nor a Click.
        if (press.pressed != taker) Execute(PointerEvent::Up, std::exchange(press.pressed, {}), pointer);
        Execute(PointerEvent::BeginDrag, taker, pointer);
    }
    if (!pointer.dragging || pointer.delta == Vector2{}) return;
    pointer.hit = _canvases.Raycast(position);
    Execute(PointerEvent::Drag, press.dragged, pointer);
}

void Pointers::End(const Press& press, bool mayClick) {
    PointerData pointer = press.pointer;
    pointer.hit = _canvases.Raycast(pointer.position);
    // Decided before Up, whose handlers may move or hide the element.
    const bool clicks = mayClick && IsClick(press, pointer);
    Execute(PointerEvent::Up, press.pressed, pointer);
    if (clicks) Execute(PointerEvent::Click, press.pressed, pointer);
    Execute(PointerEvent::EndDrag, press.dragged, pointer);
}

// Also true if the pressed element has moved away from under a resting finger.
bool Pointers::IsClick(const Press& press, const PointerData& pointer) const {
    if (pointer.dragging || !press.pressed) return false;
    if (PressedThrough(pointer.hit, pointer) == press.pressed) return true;
    // If the element has moved by (0, 40) under a finger resting at (100, 200), the second raycast
    // looks at (100, 240).
    const Vector3 way = press.pressed->Position() - press.pressedAt;
    const Ref<Object> hit = _canvases.Raycast(pointer.position + Vector2{way.x, way.y});
    return !press.moved && PressedThrough(hit, pointer) == press.pressed;
}

void Pointers::Hover(const PointerData& mouse) {
    // Returns early while the same object stays under the mouse, so Takes is asked again only when
    // the hit changes.
    if (std::exchange(_underMouse, mouse.hit) == mouse.hit) return;
    const Ref<Object> taker = TakerOf(PointerEvent::Enter, mouse.hit, mouse);
    if (taker == _hovered) return;
    // `_hovered` already holds the new object when the handlers of Exit run.
    Execute(PointerEvent::Exit, std::exchange(_hovered, taker), mouse);
    Execute(PointerEvent::Enter, taker, mouse);
}
