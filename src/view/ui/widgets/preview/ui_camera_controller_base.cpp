#include "view/ui/widgets/preview/ui_camera_controller_base.h"

#include <cmath>
#include <utility>

#include "engine/base/log.h"
#include "engine/model/models.h"
#include "engine/ui/core/canvases.h"
#include "engine/ui/core/event_trigger.h"
#include "view/ui/framework/input/touch_events_listener.h"

namespace {

constexpr float RotateResolution = 1080;  // Drags are scaled to a screen of this height, in pixels.
constexpr float PreviewTapRange = 3;

}  // namespace

void UICameraControllerBase::Created() { ListenToTaps(); }

void UICameraControllerBase::Enabled() {
    if (!CanTouch) return;
    auto& touches = GetScope().Need<TouchEventsListener>();
    touches.ListenTouchEventsByPriority(TouchPriority(), *this, [this](const Touch& touch) {
        if (_model && GetUIClickRectransform()) OnTouchEvents(touch);
        return false;
    });
}

void UICameraControllerBase::Disabled() {
    _touchStarted = false;
    if (CanTouch) GetScope().Need<TouchEventsListener>().EraseListeningTouchEvent(TouchPriority());
}

void UICameraControllerBase::ListenToTaps() {
    if (!GetUIClickRectransform()) return;
    const Ref<EventTrigger> trigger = GetUIClickRectransform()->GetObject().Add<EventTrigger>();
    trigger->onDown.Listen(*this, [this](const PointerData& pointer) { _pointDownPosition = pointer.position; });
    trigger->onUp.Listen(*this, [this](const PointerData& pointer) {
        const std::optional<Vector2> down = std::exchange(_pointDownPosition, {});
        if (down && Distance(*down, pointer.position) < PreviewTapRange) _onPointClick.Raise();
    });
}

void UICameraControllerBase::SetModel(const std::string& key, Vector3 euler, float cameraDistance) {
    auto& models = GetScope().Need<Models>();
    if (!models.Has(key)) return LogWarning("There is no model \"{}\" to show.", key);
    _cameraDistance = cameraDistance;
    Frame();
    _model.emplace(models.Get(key), euler).yaw = InitRotateAngle;
    InitRotateSpeed(InitRotateAngle);
    if (BornParticle) BornParticle->Play();
}

void UICameraControllerBase::PlayAnimation(std::string_view clipName) {
    if (_model) _model->Play(clipName);
}

void UICameraControllerBase::InitRotateSpeed(float targetAngle) {
    if (_model)
        _model->rotateSpeed = targetAngle * (1 - PreviewModel::RotateDecelerationRate) / PreviewModel::RotateIntensity;
}

void UICameraControllerBase::Updated() {
    const Vector2 growth = GetRenderSize() - _framedSize;
    if (std::abs(growth.x) > 0.1f || std::abs(growth.y) > 0.1f) Frame();
    if (_model) _changed |= _model->Advance(GetScope().Need<FrameClock>().UnscaledDeltaTime(), !_touchStarted);
}

void UICameraControllerBase::Frame() {
    _changed = true;
    _framedSize = GetRenderSize();
    const auto [width, height] = _framedSize;
    const auto [left, right] = HorizontalPadding;
    const float usable = width - left - right;
    if (usable <= 0 || height <= 0) return;
    const float distance = std::max(height / usable, 1.0f) * _cameraDistance;
    const float halfWidthSeen = width / height * distance * std::tan(Radians(Cam.fieldOfView) / 2);
    Cam.position = CameraOffset - Vector3{(left - right) / width * halfWidthSeen, 0, distance};
}

bool UICameraControllerBase::IsTouchValid(const RectTransform& element, Vector2 screenPosition) const {
    if (!element.GetObject().IsActive() || !element.Contains(screenPosition)) return false;
    const Ref<Object> hit = GetScope().Need<Canvases>().Raycast(screenPosition);
    return !hit || hit.TryGet() == &element.GetObject();
}

void UICameraControllerBase::OnTouchEvents(const Touch& touch) {
    const float x = touch.position.x, scale = RotateResolution / GetScope().Need<Screen>().Height();
    if (touch.phase == TouchPhase::Began) {
        _touchStarted = IsTouchValid(*GetUIClickRectransform(), touch.position);
        if (!_touchStarted) return;
        _startTouchPos = touch.position;
        _startYaw = _model->yaw;
        _lastTouchX = x;
        _model->rotateSpeed = 0;
    } else if (touch.phase == TouchPhase::Moved && _touchStarted) {
        _model->yaw = _startYaw - scale * (x - _startTouchPos.x) * PreviewModel::RotateIntensity;
        _model->rotateSpeed = scale * (x - std::exchange(_lastTouchX, x));
        _changed = true;
    } else if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled) {
        _touchStarted = false;
    }
}

void UICameraControllerBase::Draw(DrawList& list) {
    Background.Draw(list);
    if (_model) _model->Draw(list);
}

Surroundings UICameraControllerBase::StudioLight() {
    return {.sunIntensity = 0.85f,
            .sunRotation = Quaternion::FromEuler({40, 35, 0}),
            .shadowStrength = 0,
            .skyColor = Color::Hex(0xA8B4C8),
            .equatorColor = Color::Hex(0x9C98A0),
            .fogStart = 1000,
            .fogEnd = 2000};
}
