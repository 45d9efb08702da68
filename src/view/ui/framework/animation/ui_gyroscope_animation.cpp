#include "view/ui/framework/animation/ui_gyroscope_animation.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/scope.h"
#include "engine/device/device.h"
#include "engine/object/object.h"
#include "engine/screen/screen.h"

void UIGyroscopeAnimation::Updated() {
    Accumulate(Turning());
    const float across = Shaped(_turned.x, MaxHoritonzalStrength), up = Shaped(_turned.y, MaxVerticalStrength);
    Object& object = GetObject();
    if (std::abs(MoveDistance) > 0.001f) {
        const Vector3 offset = Vector3{across, up, 0} * MoveDistance;
        object.SetLocalPosition(object.LocalPosition() + offset - std::exchange(_lastOffset, offset));
    }
    if (std::abs(RotationAngle) > 0.001f) {
        const Vector3 angles = Vector3{up, across, 0} * RotationAngle;
        object.SetRotation(
            Quaternion::FromEuler(object.Rotation().Euler() + angles - std::exchange(_lastAngles, angles)));
    }
}

Vector2 UIGyroscopeAnimation::Turning() const {
    constexpr float DeadZone = 0.15f, ReferenceHeight = 1080;
    constexpr float RatePerPixel = 0.1f;
    const auto rate = GetScope().Need<Device>().RotationRate();
    const Vector2 turning = rate ? Vector2{rate->y, rate->x}
                                 : GetScope().Need<Input>().mouseMovement *
                                       (RatePerPixel * ReferenceHeight / GetScope().Need<Screen>().Height());
    return {std::abs(turning.x) < DeadZone ? 0 : turning.x, std::abs(turning.y) < DeadZone ? 0 : turning.y};
}

// Adds a turn of the device. While the device rests, the element returns to its place.
void UIGyroscopeAnimation::Accumulate(Vector2 turning) {
    _returnRate = turning != Vector2{} ? 1 : _returnRate > 0.9f ? _returnRate * 0.996f : 0.9f;
    const auto within = [](float value, float limit) { return std::max(-limit, std::min(value, limit)); };
    _turned = _turned * _returnRate + turning;
    _turned = {within(_turned.x, MaxHoritonzalStrength), within(_turned.y, MaxVerticalStrength)};
}

float UIGyroscopeAnimation::Shaped(float turned, float strength) const {
    return strength > 0 ? (turned < 0 ? -1 : 1) * AnimationCurve.At(std::abs(turned) / strength) : 0;
}
