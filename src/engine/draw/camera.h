#pragma once

#include "engine/geometry/shapes.h"
#include "engine/math/color.h"
#include "engine/math/matrix.h"

// A camera, which looks along its +z axis.
struct Camera {
    Vector3 position;
    Quaternion rotation;
    float fieldOfView = 60;      // The vertical angle in degrees.
    float orthographicSize = 0;  // Half of the visible height. 0 means a perspective camera.
    float near = 0.3f, far = 500;
    Color background = Color::Hex(0xBFD9E0);

    // The view-projection matrix. `aspect` is the picture's width divided by its height.
    Matrix4 ToPicture(float aspect) const;

    // Returns the point's pixel as x and y, counted from the lower left corner.
    // z is the distance along the camera's viewing direction, negative behind the camera.
    Vector3 WorldToScreen(Vector3 point, Vector2 screenSize) const;

    Ray ScreenToRay(Vector2 pixel, Vector2 screenSize) const;
};

// Camera::WorldToScreen for many points. Computes the matrix only once.
class ScreenProjection {
public:
    ScreenProjection(const Camera& camera, Vector2 screenSize)
        : _toPicture(camera.ToPicture(screenSize.x / screenSize.y)),
          _eye(camera.position),
          _forward(camera.rotation * Vector3{0, 0, 1}),
          _screenSize(screenSize) {}

    Vector3 ToScreen(Vector3 point) const {
        const Vector4 seen = _toPicture * Vector4{point.x, point.y, point.z, 1};
        return {(seen.x / seen.w + 1) / 2 * _screenSize.x, (seen.y / seen.w + 1) / 2 * _screenSize.y,
                Dot(_forward, point - _eye)};
    }

private:
    Matrix4 _toPicture;
    Vector3 _eye, _forward;
    Vector2 _screenSize;
};
