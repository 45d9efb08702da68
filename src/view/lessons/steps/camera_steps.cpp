#include "view/lessons/steps/camera_steps.h"

#include <cmath>

#include "engine/motion/ease.h"
#include "sim/map/map_algorithms.h"
#include "view/guide/guide_finger.h"
#include "view/guide/guide_moving_finger.h"
#include "view/ui/framework/camera/camera_events.h"
#include "view/ui/framework/input/ui_raycast_blocker.h"
#include "view/ui/widgets/followers/ui_scene_follower.h"

namespace {

constexpr float FocusTime = 0.5f, ZoomTime = 1.5f;
constexpr float ZoomEnough = 5;  // A zoom lesson ends when the camera has zoomed this far, or is this near its limit.

bool IsSamePlace(Vector3 a, Vector3 b) { return std::abs(a.x - b.x) < 0.001f && std::abs(a.z - b.z) < 0.001f; }

}  // namespace

void GuideStepCameraFocus::OnEnter() {
    Stage().FocusOn(FocusedIndex);
    AfterRealSeconds(FocusTime, [this] { finished = true; });
}

void GuideStepCameraFocusIfFaraway::OnEnter() {
    const Vector3 way = Stage().camera.GetObject().Position() - GuideStage::PositionOf(FocusedIndex);
    if (way.x * way.x + way.z * way.z < _checkDistance * _checkDistance)
        finished = true;
    else
        GuideStepCameraFocus::OnEnter();
}

void GuideStepCameraFocusOnEnemyHint::OnEnter() {
    const std::optional<TileIndex> place = Stage().EnemyHintTile();
    if (!place) {
        breaked = true;
        return;
    }
    FocusedIndex = *place;
    GuideStepCameraFocus::OnEnter();
}

Tween ZoomOutFully(const GuideStage& stage, const Owner& owner, float seconds) {
    return stage.tweens
        .Run(owner, 0.0f, 1.0f, seconds,
             [&camera = stage.camera](float progress) {
                 const float now = camera.CameraDistance(), far = camera.GetCameraDistanceRange().max;
                 camera.SetCameraDistance(now + (far - now) * progress);
             })
        .Eased(EaseKind::InOutCubic)
        .Unscaled();
}

void GuideStepChangeCameraToMaxDistance::Act() { ZoomOutFully(Stage(), Stage().scene, ZoomTime); }

void GuideStepGameEndCameraControl::OnEnter() {
    GuideStage& stage = Stage();
    const bool isFar = std::abs(stage.camera.CameraDistance() - stage.camera.GetCameraDistanceRange().max) < 0.001f;
    stage.camera.LockCameraRotationAs({0, 45, 0}, true);
    if (!isFar) ZoomOutFully(stage, stage.scene, ZoomTime);

    const Vector3 center = GuideStage::PositionOf(stage.CenterTile());
    if (!IsSamePlace(stage.camera.GetObject().Position(), center)) stage.camera.ForcedCameraFocusOn(center, true);
    Miscs::CreateUIRaycastBlocker(stage.scene);
    stage.tweens
        .After(stage.scene, isFar ? 0.25f : ZoomTime,
               [this, &stage] {
                   stage.camera.LockCameraDistance.SetLocked(true);
                   finished = true;
               })
        .Unscaled();
}

void CameraLesson::OnEnter() {
    if (!_dialogKey.empty()) Stage().AskFor(_dialogKey);
}

void CameraLesson::OnBreak() {
    if (!_dialogKey.empty()) Stage().StopTalking();
}

void GuideStepMoveCamera::OnEnter() {
    CameraLesson::OnEnter();
    const GuideHud& hud = Stage().hud;
    Show("guide_moving_finger", hud.IconHolder).Get<GuideMovingFinger>()->UseDefaultTarget();
    Show("guide_arrow", hud.PanelHolder).Get<GuideFinger>()->constantPosition = GuideStage::PositionOf(_targetIndex);
    const Object& view = Stage().camera.GetObject();
    On<ON_MANUALLY_MOVE_CAMERA>([this] { _moved = true; });
    On<ON_CAMERA_DRAG_ENDED>([this, &view, start = view.Position()] {
        constexpr float Enough = 0.1f;  // In tiles. A slow drag raises no ON_MANUALLY_MOVE_CAMERA.
        if (_moved || Distance(view.Position(), start) > Enough) finished = true;
    });
}

void GuideStepRotateCamera::OnEnter() {
    constexpr float Enough = 40;
    CameraLesson::OnEnter();
    Show("guide_finger_rotate", Stage().hud.IconHolder);
    const auto yaw = [&camera = Stage().camera] { return camera.GetObject().Rotation().Euler().y; };
    _initAngle = yaw();
    On<ON_CAMERA_ROTATED>([this, yaw] {
        if (std::abs(yaw() - _initAngle) > Enough) finished = true;
    });
}

void GuideStepZoomCamera::OnEnter() {
    CameraLesson::OnEnter();
    auto& fingers = *Show("guide_finger_zoom", Stage().hud.IconHolder).Get<GuideFingerZoom>();
    if (_zoom == Zoom::In)
        fingers.ZoomIn();
    else
        fingers.ZoomOut();
    _startDistance = Stage().camera.CameraDistance();
    On<ON_CAMERA_ZOOMED>([this] {
        if (IsReached()) finished = true;
    });
    // Zooms by itself after a while, because not every mouse has a wheel.
    constexpr float LongestTry = 20;
    AfterRealSeconds(LongestTry, [&stage = Stage(), zoom = _zoom] {
        CameraHolder& camera = stage.camera;
        const auto [near, far] = camera.GetCameraDistanceRange();
        const auto set = [&camera](float distance) { camera.SetCameraDistance(distance); };
        stage.tweens.Run(stage.scene, camera.CameraDistance(), zoom == Zoom::In ? near : far, ZoomTime, set).Unscaled();
    });
}

bool GuideStepZoomCamera::IsReached() const {
    const float now = Stage().camera.CameraDistance();
    const auto [near, far] = Stage().camera.GetCameraDistanceRange();
    const float gone = _zoom == Zoom::In ? _startDistance - now : now - _startDistance;
    const float left = _zoom == Zoom::In ? now - near : far - now;
    return gone >= ZoomEnough || left <= ZoomEnough;
}
