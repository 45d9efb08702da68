#pragma once

#include <functional>
#include <vector>

#include "engine/app/app.h"

class Canvases;
class Pointers;

// The priorities of listeners. When a finger touches the screen, the highest one is asked first.
namespace TouchEventPriorities {
inline constexpr int CAMERA_MOVEMENT_PRI = 1;
inline constexpr int BUILDING_SELECT_PRI = 2;
inline constexpr int BUILDING_SCROLL = 3;
inline constexpr int CARD_ROTATE_VIEW = 4;
inline constexpr int CARD_ROTATE_SCENE = 5;
inline constexpr int GLOBAL_CLICK_PRI = 100;  // Used by TouchEventsListener itself.
}  // namespace TouchEventPriorities

// Offers the touches of a single finger to the listeners by priority. The one that claims the finger keeps it.
class TouchEventsListener : public Owner {
public:
    using TouchEventDelegate = std::function<bool(const Touch&)>;        // True claims the finger.
    using PinchGestureDelegate = std::function<void(float magnitude)>;   // Below 0 when the fingers move apart.
    using RotationGestureDelegate = std::function<void(float degrees)>;  // Above 0 is counterclockwise.
    using ClickGestureDelegate = std::function<bool(Vector2 position)>;  // True consumes the click.

    explicit TouchEventsListener(Scope& app);

    // False when the priority is taken.
    bool ListenTouchEventsByPriority(int priority, const Owner& owner, TouchEventDelegate callback);

    // Each owner has one listener of each kind. A second call changes nothing.
    void ListenPinchGesture(const Owner& owner, PinchGestureDelegate callback);
    void ListenRotationGesture(const Owner& owner, RotationGestureDelegate callback);
    void ListenClickGesture(const Owner& owner, ClickGestureDelegate callback);

    // Only needed to stop listening before the owner ends.
    void EraseListeningTouchEvent(int priority);
    void EraseZoomGestureListener(const Owner& owner);
    void EraseRotationGestureListener(const Owner& owner);
    void EraseClickGestureListener(const Owner& owner);

    bool IsPointerOverUi() const;

private:
    static constexpr int NoFinger = -1, MouseFinger = 0;

    struct TouchEventListener {
        int priority;
        OwnerRef owner;
        TouchEventDelegate callback;
        int finger = NoFinger;  // The finger that it has claimed.
    };
    template <typename Delegate>
    struct GestureListener {
        OwnerRef owner;
        Delegate callback;
    };

    void Route(const Input& input);
    void ReleaseLiftedFingers(const Input& input);
    void RouteTouch(const Touch& touch);
    void RouteMouse(const Input& input);
    bool IsWheelForUi() const;
    void Dispatch(const Touch& touch);
    TouchEventListener* FindTaker(const Touch& touch);

    void FollowPair(Vector2 first, Vector2 second);
    void DispatchPinch(float magnitude);
    void DispatchRotation(Vector2 direction);
    void DetectClick(const Touch& touch);
    bool WasQuick() const;
    void DispatchClick(Vector2 position) const;

    const FrameClock& _clock;
    const Canvases& _canvases;
    const Pointers& _pointers;

    std::vector<TouchEventListener> _touchEventListeners;  // The highest priority first.
    std::vector<GestureListener<PinchGestureDelegate>> _pinchListeners;
    std::vector<GestureListener<RotationGestureDelegate>> _rotationListeners;
    std::vector<GestureListener<ClickGestureDelegate>> _clickListeners;

    Vector2 _pointer;
    int _lastTouchFinger = NoFinger;

    bool _followsPair = false;  // Two fingers were down in the last frame.
    float _fingerDistance = 0;
    Vector2 _fingerDirection;

    Vector2 _clickStart;
    double _clickStartTime = 0;
    int64_t _clickStartFrame = 0;
    bool _mayClick = false;
    double _lastPointerOverUiTime = -1;
    Vector2 _lastPointOverUi;
    bool _wasPointerOverUi = false;
};
