#include "view/ui/framework/camera/camera_shake.h"

#include <algorithm>

#include "engine/object/object.h"
#include "engine/random/perlin_noise.h"

namespace {

constexpr float MaximumTranslationShake = 1;  // Along each axis. Multiplied by the squared trauma.
constexpr float MaximumAngularShake = 2;      // Degrees around each axis. Multiplied by the squared trauma.
constexpr float Frequency = 3;
constexpr float RecoverySpeed = 2;  // How much the trauma falls in a second.
constexpr float MaxTraumaValue = 0.5f;

}  // namespace

void CameraShake::InduceShake(float value) { _trauma = std::clamp(_trauma + value, 0.0f, MaxTraumaValue); }

void CameraShake::Updated() {
    const float moment = float(_clock.Time()) * Frequency;
    const float strength = _trauma * _trauma;
    const auto sway = [&](int way) { return strength * (2 * PerlinNoise(_seed + float(way), moment) - 1); };
    GetObject().SetLocalPosition(Vector3{sway(0), sway(1), sway(2)} * MaximumTranslationShake);
    GetObject().SetLocalRotation(Quaternion::FromEuler(Vector3{sway(3), sway(4), sway(5)} * MaximumAngularShake));
    _trauma = std::max(_trauma - RecoverySpeed * _clock.DeltaTime(), 0.0f);
}
