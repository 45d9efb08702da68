#pragma once

#include <optional>

#include "engine/base/scope.h"
#include "engine/draw/camera.h"
#include "engine/screen/screen.h"

// Converts between the scene and the screen, whose pixels count from its lower left corner: scene.Get<CameraUtil>().
class CameraUtil {
public:
    explicit CameraUtil(Scope& scene) : _camera(scene.Need<Camera>()), _screen(scene.Need<Screen>()) {}

    Vector2 ScreenSize() const { return {float(_screen.Width()), float(_screen.Height())}; }
    float Aspect() const { return ScreenSize().x / ScreenSize().y; }

    // The pixel, and in z the distance from the camera. Behind the camera, z is negative and the pixel is mirrored.
    Vector3 WorldToScreenPoint(Vector3 position) const { return _camera.WorldToScreen(position, ScreenSize()); }
    Vector3 WorldToViewportPoint(Vector3 position) const;  // With the screen from 0 to 1.

    Ray ScreenPointToRay(Vector2 pixel) const { return _camera.ScreenToRay(pixel, ScreenSize()); }

    // The point under a pixel at this height.
    Vector3 GetScreenWorldPosition(Vector2 pixel, float height) const;

    // For a pixel off the screen: where the line to it from the middle crosses the border. Empty for one on the screen.
    std::optional<Vector2> AdjustInsideScreenPosition(Vector2 pixel) const;

private:
    const Camera& _camera;
    const Screen& _screen;
};
