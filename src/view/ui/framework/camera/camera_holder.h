#pragma once

#include <functional>

#include "engine/app/app.h"
#include "engine/motion/tweens.h"
#include "engine/object/object.h"
#include "engine/task/event.h"
#include "view/ui/framework/camera/camera_shake.h"
#include "view/ui/framework/camera/rc_lock.h"

class CameraUtil;
class RunNotes;
struct Camera;
struct MapGrid;

// The camera of a match. Its object slides over the ground, and the camera looks down at it.
class CameraHolder : public Component {
public:
    explicit CameraHolder(Scope& scene);

    float CameraDistance() const { return _cameraDistance; }
    void SetCameraDistance(float distance);  // Does nothing while the zoom is locked.

    struct DistanceRange {
        float min, max;
    };
    DistanceRange GetCameraDistanceRange() const;

    // These locks hold back the player's gestures. LockCameraDistance also blocks SetCameraDistance.
    RCLock LockMoving, LockRotation, LockCameraDistance;

    // Turns the view and takes a rotation lock.
    void LockCameraRotationAs(Vector3 degrees, bool animated);
    void UnlockCameraRotation() { LockRotation.SetLocked(false); }

    // Moves the view to a place. `finishedCall` runs even if another move cuts this one short.
    // A `targetDistance` of 0 or less keeps the zoom.
    void CameraFocusOnPos(Vector3 position, std::function<void()> finishedCall, bool animate, float targetDistance);
    void ForcedCameraFocusOn(Vector3 position, bool animate) { CameraFocusOnPos(position, {}, animate, -1); }
    bool IsFocusing() const { return _focusMove.Active(); }

    // Whether the player cannot move the view now. A running CameraFocusOnPos does not count.
    bool IsHeld() const { return LockMoving.Count() > int(IsFocusing()); }

    Event<> FocusBegins;  // Raised when CameraFocusOnPos begins, to end the player's gestures.

    // Moves to the player's town, unless the view is held. Listeners get the same events as from a drag.
    void OnHeadquarterBtnClicked();

    // For CameraGestures.
    void StopMoves() { _tweens.Kill(*this); }
    void MoveByHand(Vector3 position);
    void Turn(float degrees);

    // Shakes the camera after a shock at `sourcePosition`: the farther away, the less.
    void AddCameraShake(Vector3 sourcePosition, float value);

private:
    void Created() override;
    void Started() override;
    void LateUpdated() override;

    void ReportMovement();
    void ApplyDistance();
    void AimCamera();

    Tween StartFocusMove(Vector3 target, std::function<void()> finishedCall, float targetDistance);
    Vector3 ClampToMap(Vector3 position) const;

    const FrameClock& _clock;
    const CameraUtil& _view;
    const MapGrid& _map;
    const Vector3 _headquarter;
    Camera& _camera;
    Tweens& _tweens;
    EventBus& _events;
    RunNotes& _notes;

    Ref<CameraShake> _cameraShake;
    Ref<Object> _gameCamera, _audioListener;
    Tween _focusMove;

    float _cameraDistance = 30;
    float _lastCameraDistance = -1, _lastAspect = -1;  // The values that were applied last.
    Vector3 _lastPosition;                             // The position at the last ON_CAMERA_MOVED.
};
