/*
 * Computes vectors for the four corners of a camera's view and hands them to shaders. Both
 * functions walk ViewCorners in the same order, so an index means the same corner in each array.
 */
#include "view/render/passes/frustum_corners.h"

#include <cmath>

namespace {

constexpr Vector2 ViewCorners[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};

Vector4 FrustumRow(Vector3 vector) { return {vector.x, vector.y, vector.z, 0}; }

}  // namespace

FrustumCorners FrustumCornersRay(const Camera& camera, float aspect) {
    const bool isFlat = camera.orthographicSize > 0;
    // Half the view's height one unit ahead: a field of view of 90 degrees gives tan(45 degrees) =
    // 1.
    const float half = isFlat ? camera.orthographicSize : std::tan(Radians(camera.fieldOfView) / 2);
    FrustumCorners rays;
    for (size_t i = 0; i < rays.size(); ++i) {
        // Maps 0 and 1 to -1 and 1, so {0, 1} becomes {-1, 1}, the top left.
        const Vector2 side = ViewCorners[i] * 2 - Vector2{1, 1};
        rays[i] = FrustumRow(camera.rotation * Vector3{side.x * half * aspect, side.y * half, isFlat ? 0.0f : 1.0f});
    }
    return rays;
}

void FrustumCornersMatrix(const Camera& camera, float aspect, ShaderValues& values) {
    FrustumCorners origins, directions;
    for (size_t i = 0; i < origins.size(); ++i) {
        // The screen is taken as `aspect` wide and 1 high, so no size in pixels is needed.
        const Ray ray = camera.ScreenToRay({ViewCorners[i].x * aspect, ViewCorners[i].y}, {aspect, 1});
        origins[i] = FrustumRow(ray.origin);
        directions[i] = FrustumRow(ray.direction);
    }
    values.Set("_FrustumOrigin", origins);
    values.Set("_FrustumDirection", directions);
}
