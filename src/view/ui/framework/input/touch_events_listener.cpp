#include "view/ui/framework/input/touch_events_listener.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/core/canvases.h"
#include "engine/ui/core/pointers.h"

namespace {

constexpr float PixelsPerPinch = 20;
constexpr float MouseWheelSpeed = 7.5f;
constexpr float WheelPerNotch = 0.3f;  // About eleven notches lead from the farthest view to the nearest.

constexpr float ClickDistanceTolerance = 20;  // In pixels.
constexpr double ClickTimeTolerance = 0.3;
constexpr double PointerOverUiDelay = 0.1;  // A finger that has just left the interface does not tap the map.

bool IsOver(const Touch& touch) { return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled; }

template <typename Listener>
void ForgetEnded(std::vector<Listener>& listeners) {
    std::erase_if(listeners, [](const Listener& listener) { return !listener.owner.Alive(); });
}

template <typename Listener, typename Delegate>
void AddOnce(std::vector<Listener>& listeners, const Owner& owner, Delegate callback) {
    ForgetEnded(listeners);
    const bool isKnown = std::ranges::any_of(listeners, [&](const Listener& known) { return known.owner == owner; });
    if (!isKnown) listeners.push_back({owner, std::move(callback)});
}

template <typename Listener>
void EraseOwned(std::vector<Listener>& listeners, const Owner& owner) {
    std::erase_if(listeners, [&](const Listener& listener) { return listener.owner == owner; });
}

// Loops over a copy, because a callback may change the list.
template <typename Listener, typename Call>
void CallEach(const std::vector<Listener>& listeners, Call call) {
    for (const Listener& listener : std::vector(listeners)) {
        if (listener.owner.Alive() && call(listener.callback)) return;
    }
}

}  // namespace

TouchEventsListener::TouchEventsListener(Scope& app)
    : _clock(app.Need<FrameClock>()), _canvases(app.Need<Canvases>()), _pointers(app.Need<Pointers>()) {
    app.Need<EventBus>().Listen<ON_INPUT>(*this, [this](const Input& input) { Route(input); });
    ListenTouchEventsByPriority(TouchEventPriorities::GLOBAL_CLICK_PRI, *this, [this](const Touch& touch) {
        DetectClick(touch);
        return false;
    });
}

bool TouchEventsListener::ListenTouchEventsByPriority(int priority, const Owner& owner, TouchEventDelegate callback) {
    ForgetEnded(_touchEventListeners);
    const auto next =
        std::ranges::find_if(_touchEventListeners, [&](const auto& known) { return known.priority <= priority; });
    if (next != _touchEventListeners.end() && next->priority == priority) return false;
    _touchEventListeners.insert(next, {priority, owner, std::move(callback)});
    return true;
}

void TouchEventsListener::ListenPinchGesture(const Owner& owner, PinchGestureDelegate callback) {
    AddOnce(_pinchListeners, owner, std::move(callback));
}

void TouchEventsListener::ListenRotationGesture(const Owner& owner, RotationGestureDelegate callback) {
    AddOnce(_rotationListeners, owner, std::move(callback));
}

void TouchEventsListener::ListenClickGesture(const Owner& owner, ClickGestureDelegate callback) {
    AddOnce(_clickListeners, owner, std::move(callback));
}

void TouchEventsListener::EraseListeningTouchEvent(int priority) {
    for (TouchEventListener& listener : _touchEventListeners) {
        // Only clears the entry's owner, because a loop over the list may be running.
        if (listener.priority == priority) listener.owner = {};
    }
}

void TouchEventsListener::EraseZoomGestureListener(const Owner& owner) { EraseOwned(_pinchListeners, owner); }

void TouchEventsListener::EraseRotationGestureListener(const Owner& owner) { EraseOwned(_rotationListeners, owner); }

void TouchEventsListener::EraseClickGestureListener(const Owner& owner) { EraseOwned(_clickListeners, owner); }

bool TouchEventsListener::IsPointerOverUi() const { return bool(_canvases.Raycast(_pointer)); }

bool TouchEventsListener::IsWheelForUi() const {
    return bool(Pointers::TakerOf(PointerEvent::Wheel, _canvases.Raycast(_pointer), {}));
}

void TouchEventsListener::Route(const Input& input) {
    const std::vector<Touch>& touches = input.touches;
    _pointer = touches.empty() ? input.mousePosition : touches[0].position;
    ReleaseLiftedFingers(input);
    if (touches.empty()) RouteMouse(input);
    if (touches.size() == 1) RouteTouch(touches[0]);
    if (touches.size() == 2) FollowPair(touches[0].position, touches[1].position);
    _followsPair = touches.size() == 2;

    const double now = _clock.UnscaledTime();
    const bool points = !touches.empty() || input.mouseHeld || _pointers.UsesMouse();
    if (points && IsPointerOverUi()) {
        _lastPointerOverUiTime = now;
        _lastPointOverUi = _pointer;
    }
    // A mouse that has moved away from the interface can click the map at once.
    const bool hasMovedOn =
        touches.empty() && _pointers.UsesMouse() && Distance(_pointer, _lastPointOverUi) > ClickDistanceTolerance;
    _wasPointerOverUi = !hasMovedOn && now - _lastPointerOverUiTime <= PointerOverUiDelay;
}

// Frees the listeners whose finger is no longer down.
void TouchEventsListener::ReleaseLiftedFingers(const Input& input) {
    const bool isMouseInUse = input.touches.empty() && (input.mouseHeld || input.mouseReleased);
    for (TouchEventListener& listener : _touchEventListeners) {
        const bool isMouse = isMouseInUse && listener.finger == MouseFinger;
        const bool isDown = std::ranges::find(input.touches, listener.finger, &Touch::finger) != input.touches.end();
        if (!isDown && !isMouse) listener.finger = NoFinger;
    }
}

void TouchEventsListener::RouteTouch(const Touch& touch) {
    if (touch.phase == TouchPhase::Stationary) return;
    Touch told = touch;
    // When the first of two fingers has lifted, the second one starts a new touch. That touch cannot click.
    if (touch.finger != _lastTouchFinger && touch.phase == TouchPhase::Moved) told.phase = TouchPhase::Began;
    _lastTouchFinger = touch.finger;
    Dispatch(told);
    _mayClick &= told.phase == touch.phase;
}

void TouchEventsListener::RouteMouse(const Input& input) {
    if (input.mouseReleased) {
        const bool hasLetGo = input.hasFocus && !input.inBackground;  // False if the player has left the window.
        Dispatch({MouseFinger, hasLetGo ? TouchPhase::Ended : TouchPhase::Canceled, input.mousePosition});
    } else if (input.mouseHeld) {
        Dispatch({MouseFinger, input.mousePressed ? TouchPhase::Began : TouchPhase::Moved, input.mousePosition});
    }
    if (input.wheel != 0 && !IsWheelForUi()) DispatchPinch(input.wheel * WheelPerNotch * MouseWheelSpeed);
}

void TouchEventsListener::Dispatch(const Touch& touch) {
    ForgetEnded(_touchEventListeners);
    const auto keepsIt = [&](const TouchEventListener& listener) { return listener.finger == touch.finger; };
    const auto keeper = std::ranges::find_if(_touchEventListeners, keepsIt);
    if (keeper != _touchEventListeners.end()) {
        const TouchEventDelegate callback = keeper->callback;
        callback(touch);
    } else if (TouchEventListener* taker = FindTaker(touch)) {
        taker->finger = touch.finger;
    }
    if (!IsOver(touch)) return;
    for (TouchEventListener& listener : _touchEventListeners) {
        if (keepsIt(listener)) listener.finger = NoFinger;
    }
}

TouchEventsListener::TouchEventListener* TouchEventsListener::FindTaker(const Touch& touch) {
    for (size_t place = 0; place < _touchEventListeners.size(); ++place) {
        const TouchEventListener& listener = _touchEventListeners[place];
        if (listener.finger != NoFinger || !listener.owner.Alive()) continue;
        const int priority = listener.priority;
        const TouchEventDelegate callback = listener.callback;  // The call may change the list.
        if (!callback(touch)) continue;
        const auto taker = std::ranges::find(_touchEventListeners, priority, &TouchEventListener::priority);
        return taker == _touchEventListeners.end() ? nullptr : &*taker;
    }
    return nullptr;
}

void TouchEventsListener::FollowPair(Vector2 first, Vector2 second) {
    _mayClick = false;
    const Vector2 direction = first - second;
    const float distance = Length(direction);
    if (_followsPair) {
        DispatchPinch((_fingerDistance - distance) / PixelsPerPinch);
        DispatchRotation(direction);
    } else {
        _fingerDirection = direction;
    }
    _fingerDistance = distance;
}

void TouchEventsListener::DispatchPinch(float magnitude) {
    CallEach(_pinchListeners, [&](const PinchGestureDelegate& callback) { return callback(magnitude), false; });
}

void TouchEventsListener::DispatchRotation(Vector2 direction) {
    const Vector2 before = _fingerDirection;
    const float cross = before.x * direction.y - before.y * direction.x;
    if (cross == 0) return;  // The fingers have not turned, or are at one point.
    _fingerDirection = direction;
    const float degrees = Degrees(std::atan2(cross, Dot(before, direction)));
    CallEach(_rotationListeners, [&](const RotationGestureDelegate& callback) { return callback(degrees), false; });
}

void TouchEventsListener::DetectClick(const Touch& touch) {
    if (touch.phase == TouchPhase::Began) {
        _clickStart = touch.position;
        _clickStartTime = _clock.RealTime();
        _clickStartFrame = _clock.FrameCount();
        // Checked at the press, because the pressed element may be gone when the finger lifts.
        _mayClick = !IsPointerOverUi();
        return;
    }
    _mayClick &= Distance(touch.position, _clickStart) <= ClickDistanceTolerance;
    if (touch.phase == TouchPhase::Ended && _mayClick && !_wasPointerOverUi && WasQuick()) DispatchClick(_clickStart);
}

// A slow frame may report a quick tap late, so the next frame is always soon enough.
bool TouchEventsListener::WasQuick() const {
    return _clock.RealTime() - _clickStartTime <= ClickTimeTolerance || _clock.FrameCount() <= _clickStartFrame + 1;
}

void TouchEventsListener::DispatchClick(Vector2 position) const {
    CallEach(_clickListeners, [&](const ClickGestureDelegate& callback) { return callback(position); });
}
