#pragma once

#include "engine/geometry/shapes.h"
#include "engine/math/color.h"
#include "engine/math/matrix.h"

// Where a picture is taken from; looks along its +z.
struct Camera {
    Vector3 position;
    Quaternion rotation;
    float fieldOfView = 60;      // The vertical angle in degrees.
    float orthographicSize = 0;  // Half the height that a camera without perspective sees; 0 for one with.
    float near = 0.3f, far = 500;
    Color background = Color::Hex(0xBFD9E0);

    // The view-projection matrix. `aspect` is the picture's width by its height.
    Matrix4 ToPicture(float aspect) const;

    // The pixel at which a point is seen, from the lower left corner, and its distance in front of the camera. Behind
    // the camera the distance is negative and the pixel mirrored.
    Vector3 WorldToScreen(Vector3 point, Vector2 screenSize) const;

    Ray ScreenToRay(Vector2 pixel, Vector2 screenSize) const;
};
