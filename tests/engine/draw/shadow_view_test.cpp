#include "engine/draw/shadow_view.h"

#include <gtest/gtest.h>

#include <cmath>

namespace shadow_view_test {

// The shadow map must cover the ground that the camera sees, and little more.
TEST(ShadowView, HoldsTheGroundThatIsSeen) {
    constexpr Vector2 Screen = {1600, 900};
    Surroundings around;
    float pixelBefore = 0;
    for (const float distance : {10.0f, 25.0f, 40.0f}) {
        for (const float turn : {0.0f, 77.0f, 200.0f}) {
            Camera camera;
            camera.fieldOfView = 35;
            camera.rotation = Quaternion::FromEuler({45, turn, 0});
            camera.position = Vector3{30, 0, 30} - camera.rotation * Vector3{0, 0, distance};
            const ShadowView view = FindShadowView(camera, Screen.x / Screen.y, around, 80, 2048);
            for (const Vector2 pixel : {Vector2{0, 0}, {1600, 0}, {0, 900}, {1600, 900}, {800, 450}}) {
                const Ray ray = camera.ScreenToRay(pixel, Screen);
                const Vector3 onMap = view.toMap.Point(ray.At(-ray.origin.y / ray.direction.y));
                EXPECT_LE(std::max({std::abs(onMap.x), std::abs(onMap.y), std::abs(onMap.z)}), 1)
                    << distance << " " << turn;
            }
            EXPECT_GT(view.pixelSize, pixelBefore);
            EXPECT_LT(view.pixelSize * 2048, distance * 2 + 20);
        }
        pixelBefore = distance / 2048;
    }
}

}  // namespace shadow_view_test
