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

// The camera of a match. Its object slides over the ground and turns about the vertical; from there the camera stands
// back and looks down, the steeper the nearer it is. The player steers it by CameraGestures.
class CameraHolder : public Component {
public:
    explicit CameraHolder(Scope& scene);

    // Writing does nothing while the zoom is locked. What is too near or too far is put right in the next frame.
    float CameraDistance() const { return _cameraDistance; }
    void SetCameraDistance(float distance);

    struct DistanceRange {
        float min, max;
    };
    DistanceRange GetCameraDistanceRange() const;

    // Locks hold back the player's gestures, not the calls of this class.
    RCLock LockMoving, LockRotation, LockCameraDistance;

    // Turns the view and takes a rotation lock.
    void LockCameraRotationAs(Vector3 degrees, bool animated);
    void UnlockCameraRotation() { LockRotation.SetLocked(false); }

    // Moves the view to a place, at once or within a moment in which the player cannot steer. A running move ends.
    // `finishedCall` runs however this one ends; the distance changes, if one above 0 is given, when it arrives.
    void CameraFocusOnPos(Vector3 position, std::function<void()> finishedCall, bool animate, float targetDistance);
    void ForcedCameraFocusOn(Vector3 position, bool animate) { CameraFocusOnPos(position, {}, animate, -1); }
    bool IsFocusing() const { return _focusMove.Active(); }

    // Whether the player may not move the view for now. A running move to a place does not count: the next one ends it.
    bool IsHeld() const { return LockMoving.Count() > int(IsFocusing()); }

    Event<> FocusBegins;  // It ends what the player's fingers do with the view.

    // To the player's town, unless the view is held. For all who listen it is as if he had dragged the map there.
    void OnHeadquarterBtnClicked();

    // The moves of which CameraGestures are made.
    void StopMoves() { _tweens.Kill(*this); }
    void MoveByHand(Vector3 position);
    void Turn(float degrees);

    // A shock somewhere on the map: the farther away, the less is felt.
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
    float _lastCameraDistance = -1, _lastAspect = -1;  // As they were applied.
    Vector3 _lastPosition;                             // As it was reported.
};
