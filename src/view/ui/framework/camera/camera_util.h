#pragma once

#include <optional>

#include "engine/base/scope.h"
#include "engine/draw/camera.h"
#include "engine/screen/screen.h"

// Converts between scene and screen. Pixels count from the lower left corner.
class CameraUtil {
public:
    explicit CameraUtil(Scope& scene) : _camera(scene.Need<Camera>()), _screen(scene.Need<Screen>()) {}

    Vector2 ScreenSize() const { return {float(_screen.Width()), float(_screen.Height())}; }
    float Aspect() const { return ScreenSize().x / ScreenSize().y; }

    // The result's z is the distance along the viewing direction, negative behind the camera.
    Vector3 WorldToScreenPoint(Vector3 position) const { return _camera.WorldToScreen(position, ScreenSize()); }
    Vector3 WorldToViewportPoint(Vector3 position) const;  // On the screen, x and y are from 0 to 1.

    Ray ScreenPointToRay(Vector2 pixel) const { return _camera.ScreenToRay(pixel, ScreenSize()); }

    // The point under a pixel at this height.
    Vector3 GetScreenWorldPosition(Vector2 pixel, float height) const;

    // Moves a pixel outside the screen to the border, towards the middle. Null for a pixel on the screen.
    std::optional<Vector2> AdjustInsideScreenPosition(Vector2 pixel) const;

private:
    const Camera& _camera;
    const Screen& _screen;
};
