/*
 * Adds glare to the picture, placed by the sun's direction as the camera sees it and weighted by
 * the sun's height.
 */
#include "view/render/passes/sun_shine.h"

#include <algorithm>

#include "engine/base/scope.h"

float SunShine::Strength() const {
    const auto& around = GetScope().Get<Surroundings>();
    // Light that points down has a negative y. A low sun glares most: y = -0.1 gives a factor of
    // 0.9, y = -1 gives 0.
    const float y = (around.sunRotation * Vector3{0, 0, 1}).y;
    return y < 0 ? (1 + std::max(y, -1.0f)) * intensity * around.sunIntensity : 0;
}

void SunShine::Execute(ScenePicture& picture) {
    const auto& around = GetScope().Get<Surroundings>();
    const Vector3 toSun = around.sunRotation * Vector3{0, 0, -1};
    const Quaternion view = picture.camera.rotation;
    _material.Set("_Intensity", Strength());
    _material.Set("_Pow", pow);
    // The sun's offset along the camera's right and up axes, {0, 0} when it is straight ahead.
    _material.Set("_LightDir", Vector2{Dot(toSun, view * Vector3{1, 0, 0}), Dot(toSun, view * Vector3{0, 1, 0})});
    _material.Set("_MainLightColor", around.sunColor);
    _material.Set("_Color", color);
    picture.Cover(_material);
}
