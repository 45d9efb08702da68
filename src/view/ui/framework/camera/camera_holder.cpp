#include "view/ui/framework/camera/camera_holder.h"

#include <algorithm>
#include <cmath>

#include "engine/sound/audio_listener_util.h"
#include "sim/map/map_controller.h"
#include "sim/match/match_view.h"
#include "view/ui/framework/camera/camera_events.h"
#include "view/ui/framework/camera/camera_util.h"

namespace {

// The cross-section of the view at the smallest and the largest camera distance, in square tiles.
constexpr float MinSightArea = 78.6376f;
constexpr float MaxSightArea = 707.7388f;

// How steeply the camera looks down, in degrees.
constexpr float CloseAngle = 53;
constexpr float FarAngle = 37;

constexpr float StartTurn = 25;  // In degrees. From this angle, two sides of each house are visible.
constexpr float GroundHeight = 1;
// When the camera is farthest away, sounds are heard from this height above the ground.
constexpr float AudioListenerMaxY = 25;
constexpr float FocusSeconds = 0.25f;
constexpr float ShakeRange = 50;

}  // namespace

CameraHolder::CameraHolder(Scope& scene)
    : _clock(scene.Need<FrameClock>()),
      _view(scene.Get<CameraUtil>()),
      _map(scene.Need<MatchView>().Read<MapGrid>()),
      _headquarter(
          MapAlgorithms::GetTilePositionByTileIndex(scene.Need<MatchView>().Read<MapController>().GetMapCenter())),
      _camera(scene.Need<Camera>()),
      _tweens(scene.Need<Tweens>()),
      _events(scene.Need<EventBus>()),
      _notes(scene.Need<MatchView>().Notes()) {}

void CameraHolder::Created() {
    const Ref<Object> shaken = GetObject().AddChild("shake");
    _cameraShake = shaken->Add<CameraShake>(_clock);
    _gameCamera = shaken->AddChild("camera");
    _audioListener = GetObject().AddChild("listener");
    _audioListener->Add<AudioListenerUtil>();
    GetObject().SetPosition(_headquarter);
    GetObject().SetRotation(Quaternion::FromEuler({0, StartTurn, 0}));
}

void CameraHolder::Started() {
    _events.Listen<CAMERA_FOCUS_ON_POSITION>(*this, [this](const CameraFocusOnPositionArg& focus) {
        CameraFocusOnPos(focus.Position, focus.FinishedCall, focus.Animate, focus.TargetDistance);
    });
    ApplyDistance();
}

void CameraHolder::LateUpdated() {
    ReportMovement();
    ApplyDistance();
    AimCamera();
}

void CameraHolder::ReportMovement() {
    const Vector3 position = GetObject().Position();
    if (Distance(position, _lastPosition) <= 0.01f) return;
    _lastPosition = position;
    _events.Dispatch<ON_CAMERA_MOVED>();
}

CameraHolder::DistanceRange CameraHolder::GetCameraDistanceRange() const {
    const float aspect = _view.Aspect();
    const float slope = std::tan(Radians(_camera.fieldOfView) / 2);
    const auto distance = [&](float sightArea) { return std::sqrt(sightArea / aspect) / (2 * slope); };
    return {distance(MinSightArea), distance(MaxSightArea)};
}

void CameraHolder::SetCameraDistance(float distance) {
    if (!LockCameraDistance.Locked()) _cameraDistance = distance;
}

void CameraHolder::ApplyDistance() {
    const float aspect = _view.Aspect();
    if (_cameraDistance == _lastCameraDistance && aspect == _lastAspect) return;
    const auto [min, max] = GetCameraDistanceRange();
    _cameraDistance = std::clamp(_cameraDistance, min, max);
    _lastCameraDistance = _cameraDistance;
    _lastAspect = aspect;

    const float farness = (_cameraDistance - min) / (max - min);
    const Quaternion down = Quaternion::FromEuler({Lerp(CloseAngle, FarAngle, farness), 0, 0});
    _gameCamera->SetLocalRotation(down);
    _gameCamera->SetLocalPosition(down * Vector3{0, 0, -_cameraDistance});
    _audioListener->SetLocalPosition({0, farness * AudioListenerMaxY, 0});
    _notes.SetFloatByKey("CAMERA_DISTANCE", _cameraDistance);
    _events.Dispatch<ON_CAMERA_ZOOMED>();
}

void CameraHolder::AimCamera() {
    _camera.position = _gameCamera->Position();
    _camera.rotation = _gameCamera->Rotation();
}

void CameraHolder::Turn(float degrees) {
    Vector3 angles = GetObject().Rotation().Euler();
    angles.y += degrees;
    GetObject().SetRotation(Quaternion::FromEuler(angles));
    _notes.SetFloatByKey("CAMERA_EULER_Y", angles.y);
    _events.Dispatch<ON_CAMERA_MOVED>();
    _events.Dispatch<ON_CAMERA_ROTATED>();
}

void CameraHolder::MoveByHand(Vector3 position) {
    const Vector3 place = ClampToMap(position);
    GetObject().SetPosition(place);
    _notes.SetFloatByKey("CAMERA_POS_X", place.x);
    _notes.SetFloatByKey("CAMERA_POS_Y", place.z);
}

void CameraHolder::LockCameraRotationAs(Vector3 degrees, bool animated) {
    const Quaternion rotation = Quaternion::FromEuler(degrees);
    if (animated) {
        StopMoves();
        const auto get = [this] { return GetObject().Rotation(); };
        const auto set = [this](Quaternion now) { GetObject().SetRotation(now); };
        _tweens.To(*this, get, set, rotation, FocusSeconds).Unscaled();
    } else {
        GetObject().SetRotation(rotation);
    }
    LockRotation.SetLocked(true);
}

void CameraHolder::CameraFocusOnPos(Vector3 position, std::function<void()> finishedCall, bool animate,
                                    float targetDistance) {
    FocusBegins.Raise();
    const Vector3 target = ClampToMap(position);

    // Stores the new move before it ends the old one, because the callback of the old move may start another.
    Tween move = animate ? StartFocusMove(target, finishedCall, targetDistance) : Tween();
    std::exchange(_focusMove, move).Kill();
    if (animate) return;
    GetObject().SetPosition(target);
    if (targetDistance > 0) SetCameraDistance(targetDistance);
    if (finishedCall) finishedCall();
}

Tween CameraHolder::StartFocusMove(Vector3 target, std::function<void()> finishedCall, float targetDistance) {
    LockMoving.SetLocked(true);
    LockRotation.SetLocked(true);
    const auto arrive = [this, targetDistance] {
        if (targetDistance > 0) SetCameraDistance(targetDistance);
    };
    const auto end = [this, finishedCall = std::move(finishedCall)] {
        LockMoving.SetLocked(false);
        LockRotation.SetLocked(false);
        if (finishedCall) finishedCall();
    };
    const auto get = [this] { return GetObject().Position(); };
    const auto set = [this](Vector3 now) { GetObject().SetPosition(now); };
    return _tweens.To(*this, get, set, target, FocusSeconds)
        .Eased(EaseKind::OutCubic)
        .Unscaled()
        .OnComplete(arrive)
        .OnKill(end);
}

void CameraHolder::OnHeadquarterBtnClicked() {
    if (IsHeld()) return _events.Dispatch<ON_HELD_VIEW_PULLED>();
    ForcedCameraFocusOn(_headquarter, true);
    _events.Dispatch<ON_MANUALLY_MOVE_CAMERA>();
    _events.Dispatch<ON_CAMERA_DRAG_ENDED>();
}

void CameraHolder::AddCameraShake(Vector3 sourcePosition, float value) {
    const float distance = std::min(Distance(GetObject().Position(), sourcePosition) / ShakeRange, 1.0f);
    _cameraShake->InduceShake((1 - distance * distance) * value);
}

Vector3 CameraHolder::ClampToMap(Vector3 position) const {
    const float first = float(_map.extendWidth), last = float(_map.Width() - _map.extendWidth);
    return {std::clamp(position.x, first, last), GroundHeight, std::clamp(position.z, first, last)};
}
