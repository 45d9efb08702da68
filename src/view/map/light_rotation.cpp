#include "view/map/light_rotation.h"

#include <cmath>

#include "engine/time/frame_clock.h"

void LightRotation::StartRotation() { _start = Start{_light.Euler(), _clock.FixedTime()}; }

void LightRotation::Update() {
    if (!_start) return;
    const auto phase = float(std::fmod(_clock.FixedTime() - _start->time, duration) / duration);
    const Vector3 swing = {rotationX.At(phase), rotationY.At(phase), rotationZ.At(phase)};
    _light = Quaternion::FromEuler(swing * magnitude + _start->euler);
}

Curve LightRotation::Swings(int count, float height) {
    Curve curve;
    for (int quarter = 0; quarter <= 4 * count; ++quarter) {
        const float angle = float(quarter) * Pi / 2, slope = height * std::cos(angle) * 2 * Pi * float(count);
        curve.keys.push_back({float(quarter) / float(4 * count), height * std::sin(angle), slope, slope});
    }
    return curve;
}
