/*
 * Converts world points to pixels and depth. The camera and the screen size are read once, so make
 * a new projection when either changes.
 */
#pragma once

#include "engine/draw/camera.h"

// Camera::WorldToScreen for many points: the matrix is worked out once.
class ScreenProjection {
public:
    ScreenProjection(const Camera& camera, Vector2 screenSize)
        : _toPicture(camera.ToPicture(screenSize.x / screenSize.y)),
          _eye(camera.position),
          _forward(camera.rotation * Vector3{0, 0, 1}),
          _screenSize(screenSize) {}

    Vector3 ToScreen(Vector3 point) const {
        const Vector4 seen = _toPicture * Vector4{point.x, point.y, point.z, 1};
        // On a screen 1920 wide, x = 0.5 becomes 1440. The depth is negative behind the camera.
        return {(seen.x / seen.w + 1) / 2 * _screenSize.x, (seen.y / seen.w + 1) / 2 * _screenSize.y,
                Dot(_forward, point - _eye)};
    }

private:
    Matrix4 _toPicture;
    Vector3 _eye, _forward;
    Vector2 _screenSize;
};
