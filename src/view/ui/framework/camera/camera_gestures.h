#pragma once

#include "engine/app/app.h"
#include "engine/object/component.h"

class CameraHolder;
class CameraUtil;
class Colliders;
class TouchEventsListener;

// Lets the player steer the camera of a match by drags, flicks, pinches, the wheel and keys.
class CameraGestures : public Component {
public:
    CameraGestures(Scope& scene, CameraHolder& camera);

private:
    void Updated() override;
    void TurnByKeys();
    void Glide();
    void OnTouch(const Touch& touch);
    bool IsOnOpenGround(Vector2 pixel) const;
    void BeginDrag(Vector2 pixel);
    void Drag(Vector2 pixel);
    void NoteMovement(Vector2 pixel);
    void EndDrag(Vector2 pixel);
    void OnPinch(float magnitude);
    void OnRotation(float degrees);
    Vector3 GroundUnder(Vector2 pixel) const;  // Relative to the camera's holder.

    CameraHolder& _camera;
    const App& _app;
    const FrameClock& _clock;
    const Input& _input;
    const Colliders& _colliders;
    const CameraUtil& _view;
    const TouchEventsListener& _touches;
    const EventBus& _events;

    bool _isFirstTouchOnScene = false;
    bool _isDragging = false;
    double _dragStartTime = 0;
    Vector2 _dragStart, _lastDragPoint;
    float _lastMovement = 0;  // In pixels.
    int64_t _lastMovementFrame = 0;
    double _lastPinch = -1;  // In unscaled time.
    Vector3 _groundAtDragStart, _positionAtDragStart;

    bool _isGliding = false;
    Vector3 _glide;  // The movement in the next frame.
};
