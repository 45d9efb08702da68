/*
 * Converts between the world and the picture, for perspective cameras and, if orthographicSize is
 * above 0, orthographic ones.
 */
#include "engine/draw/camera.h"

Matrix4 Camera::ToPicture(float aspect) const {
    const Matrix4 lens = orthographicSize > 0
                             ? Matrix4::Orthographic(2 * orthographicSize * aspect, 2 * orthographicSize, near, far)
                             : Matrix4::Perspective(fieldOfView, aspect, near, far);
    return lens * Matrix4::View(position, rotation);
}

Vector3 Camera::WorldToScreen(Vector3 point, Vector2 screenSize) const {
    return ScreenProjection(*this, screenSize).ToScreen(point);
}

Ray Camera::ScreenToRay(Vector2 pixel, Vector2 screenSize) const {
    const float aspect = screenSize.x / screenSize.y;
    // The height runs from -1 to 1 and the width from -aspect to aspect. On a screen of 1600 by
    // 900, the upper right corner gives about (1.78, 1).
    const Vector2 across = {(2 * pixel.x / screenSize.x - 1) * aspect, 2 * pixel.y / screenSize.y - 1};
    if (orthographicSize > 0) {
        const Vector3 offset = {across.x * orthographicSize, across.y * orthographicSize, near};
        return {position + rotation * offset, rotation * Vector3{0, 0, 1}};
    }
    const float slope = std::tan(Radians(fieldOfView) / 2);
    const Vector3 direction = Normalized(Vector3{across.x * slope, across.y * slope, 1});
    // Dividing by direction.z stretches the unit vector so that the ray begins on the near plane.
    return {position + rotation * direction * (near / direction.z), rotation * direction};
}
