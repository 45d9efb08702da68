#include "view/ui/framework/camera/camera_util.h"

#include <algorithm>

Vector3 CameraUtil::WorldToViewportPoint(Vector3 position) const {
    const Vector3 point = WorldToScreenPoint(position);
    return {point.x / ScreenSize().x, point.y / ScreenSize().y, point.z};
}

// A drag can leave the window and reach the sky. The point is then far ahead of the camera.
Vector3 CameraUtil::GetScreenWorldPosition(Vector2 pixel, float height) const {
    constexpr float LeastSlope = 0.01f;
    const Ray ray = ScreenPointToRay(pixel);
    return ray.At((ray.origin.y - height) / std::max(-ray.direction.y, LeastSlope));
}

std::optional<Vector2> CameraUtil::AdjustInsideScreenPosition(Vector2 pixel) const {
    const Vector2 size = ScreenSize(), middle = size / 2, way = pixel - middle;
    if (0 < pixel.x && pixel.x < size.x && 0 < pixel.y && pixel.y < size.y) return std::nullopt;
    return middle + way / std::max(std::abs(way.x) / middle.x, std::abs(way.y) / middle.y);
}
