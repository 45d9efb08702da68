#include "view/ui/framework/camera/camera_gestures.h"

#include <algorithm>
#include <cmath>

#include "engine/geometry/colliders.h"
#include "engine/ui/core/pointers.h"
#include "view/ui/framework/camera/camera_events.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/input/touch_events_listener.h"

namespace {

constexpr float KeyDegreesPerSecond = 100;
constexpr float DegreesPerFingerDegree = 0.167f;

// These factors convert a drag's mean speed into the speed of the glide after a flick. In tiles per 100 pixels,
// sideways (x) and ahead (y).
constexpr Vector2 CloseFlick = {0.9f, 1.2f};
constexpr Vector2 FarFlick = {2.8f, 4.5f};
constexpr float FlickResolution = 1080;  // Flicks on a higher screen are scaled to this height, in pixels.
constexpr float FlickTolerance = 4;      // Pixels. A finger whose last movement is shorter does not flick.
constexpr int64_t LongestRest = 2;       // Frames. A finger that rests longer before it lifts does not flick.
constexpr double PinchEnd = 0.2;         // Seconds after a pinch in which its last finger lifts without a flick.
constexpr float LeastPull = 30;          // Pixels. Only a longer drag counts as an attempt to move a locked view.
constexpr float GlideStopSpeed = 0.01f;  // Tiles a frame.

// The part of the speed that is left after a frame. A glide fades about as fast at all frame rates.
float GlideDecay(int frameRate) {
    return 0.9917f + (0.5f - 0.9917f) / (1 + std::pow(float(frameRate) / 22.164f, 1.478f));
}

}  // namespace

CameraGestures::CameraGestures(Scope& scene, CameraHolder& camera)
    : _camera(camera),
      _app(scene.Need<App>()),
      _clock(scene.Need<FrameClock>()),
      _input(scene.Need<Input>()),
      _colliders(scene.Need<Colliders>()),
      _view(scene.Get<CameraUtil>()),
      _touches(scene.Need<TouchEventsListener>()),
      _events(scene.Need<EventBus>()) {
    auto& touches = scene.Need<TouchEventsListener>();
    touches.ListenTouchEventsByPriority(TouchEventPriorities::CAMERA_MOVEMENT_PRI, *this, [this](const Touch& touch) {
        OnTouch(touch);
        return false;  // Other listeners may still take the finger.
    });
    touches.ListenPinchGesture(*this, [this](float magnitude) { OnPinch(magnitude); });
    touches.ListenRotationGesture(*this, [this](float degrees) { OnRotation(degrees); });
    // A press on an icon over the land also stops the glide, so that the icon does not move away from the finger.
    scene.Need<Pointers>().pressed.Listen(*this, [this](const PointerData&) { _isGliding = false; });
    camera.FocusBegins.Listen(*this, [this] { _isDragging = _isGliding = false; });
}

void CameraGestures::Updated() {
    TurnByKeys();
    Glide();
}

void CameraGestures::TurnByKeys() {
    if (_camera.LockRotation.Locked() || !(_input.IsHeld('q') || _input.IsHeld('e'))) return;
    _camera.StopMoves();
    _camera.Turn((_input.IsHeld('q') ? KeyDegreesPerSecond : -KeyDegreesPerSecond) * _clock.UnscaledDeltaTime());
}

void CameraGestures::Glide() {
    if (!_isGliding) return;
    if (Length(_glide) <= GlideStopSpeed) {
        _isGliding = false;
        return;
    }
    _camera.StopMoves();
    _camera.MoveByHand(_camera.GetObject().Position() + _glide);
    _glide *= GlideDecay(_app.FrameRate());
}

void CameraGestures::OnTouch(const Touch& touch) {
    if (touch.phase == TouchPhase::Began) {  // Even if the view is locked, because it may be unlocked during the touch.
        _isFirstTouchOnScene = IsOnOpenGround(touch.position);
        _dragStart = touch.position;
    }
    if (_camera.LockMoving.Locked() || !_isFirstTouchOnScene) {
        _isDragging = false;
        const bool pullsInVain = _isFirstTouchOnScene && _camera.IsHeld() && touch.phase == TouchPhase::Ended;
        if (pullsInVain && Distance(touch.position, _dragStart) > LeastPull) _events.Dispatch<ON_HELD_VIEW_PULLED>();
    } else if (touch.phase == TouchPhase::Began) {
        BeginDrag(touch.position);
    } else {
        touch.phase == TouchPhase::Moved ? Drag(touch.position) : EndDrag(touch.position);
    }
}

bool CameraGestures::IsOnOpenGround(Vector2 pixel) const {
    if (_touches.IsPointerOverUi()) return false;
    const auto hit = _colliders.Cast(_view.ScreenPointToRay(pixel));
    return !hit || hit->object->tag != "temp_building";  // Dragging a building with this tag moves the building.
}

void CameraGestures::BeginDrag(Vector2 pixel) {
    _camera.StopMoves();
    _isDragging = true;
    _dragStart = _lastDragPoint = pixel;
    _lastMovement = 0;
    _dragStartTime = _clock.UnscaledTime();
    _groundAtDragStart = GroundUnder(pixel);
    _positionAtDragStart = _camera.GetObject().Position();
}

void CameraGestures::Drag(Vector2 pixel) {
    if (!_isDragging) BeginDrag(pixel);
    const Vector3 before = _camera.GetObject().Position();
    _camera.MoveByHand(_positionAtDragStart - (GroundUnder(pixel) - _groundAtDragStart));
    if (Distance(_camera.GetObject().Position(), before) > 0.1f) _events.Dispatch<ON_MANUALLY_MOVE_CAMERA>();
    NoteMovement(pixel);
}

void CameraGestures::NoteMovement(Vector2 pixel) {
    if (pixel == _lastDragPoint) return;
    _lastMovement = Distance(pixel, _lastDragPoint);
    _lastMovementFrame = _clock.FrameCount();
    _lastDragPoint = pixel;
}

void CameraGestures::EndDrag(Vector2 pixel) {
    if (!_isDragging) return;
    _isDragging = false;
    _events.Dispatch<ON_CAMERA_DRAG_ENDED>();
    // A short last step does not mean that the drag was slow. SDL reports a finger's end at the place of its last
    // movement, and a fast mouse moves little if its button is released right after a frame.
    if (Distance(pixel, _lastDragPoint) >= FlickTolerance) NoteMovement(pixel);
    if (_lastMovement < FlickTolerance || _clock.FrameCount() > _lastMovementFrame + LongestRest) return;
    if (_clock.UnscaledTime() < _lastPinch + PinchEnd) return;

    const auto [min, max] = _camera.GetCameraDistanceRange();
    const Vector2 flick = Lerp(CloseFlick, FarFlick, (_camera.CameraDistance() - min) / (max - min)) * 0.01f;
    const Vector2 way = (_dragStart - pixel) * std::min(FlickResolution / _view.ScreenSize().y, 1.0f);
    const double seconds = _clock.UnscaledTime() - _dragStartTime;
    const float frames = std::max(float(seconds) * float(_app.FrameRate()), 1.0f);
    _glide =
        (_camera.GetObject().Right() * (way.x * flick.x) + _camera.GetObject().Forward() * (way.y * flick.y)) / frames;
    _isGliding = true;
}

void CameraGestures::OnPinch(float magnitude) {
    _camera.StopMoves();
    _isDragging = false;
    _lastPinch = _clock.UnscaledTime();
    if (_camera.IsHeld()) _isFirstTouchOnScene = false;  // The end of a pinch must not raise ON_HELD_VIEW_PULLED.
    _camera.SetCameraDistance(_camera.CameraDistance() + magnitude);
}

void CameraGestures::OnRotation(float degrees) {
    if (_camera.LockRotation.Locked()) return;
    _camera.StopMoves();
    _isDragging = false;
    _camera.Turn(degrees * DegreesPerFingerDegree);
}

Vector3 CameraGestures::GroundUnder(Vector2 pixel) const {
    const Vector3 holder = _camera.GetObject().Position();
    return _view.GetScreenWorldPosition(pixel, holder.y) - holder;
}
