#include "view/battle/shots/trail.h"

#include <gtest/gtest.h>

namespace trail_test {

constexpr float Frame = 1 / 60.0f;

Matrix4 At(float x, float pitch = -90) { return Matrix4::Placed({x, 1, 5}, Quaternion::FromEuler({pitch, 0, 0})); }

TEST(Trail, GrowsByHalfItsWayPassesOverAJumpAndShrinksAtRest) {
    TrailComponentData trail = {.MaxLength = 0.5f, .ArcAngle = 40};
    const struct {
        float x, length, bend;
    } frames[] = {{1, 0, 0},        {1.4f, 0.2f, 100}, {5.4f, 0.2f, 100}, {5.8f, 0.4f, 50}, {6.2f, 0.5f, 40},
                  {6.2f, 0.3f, 40}, {6.2f, 0.1f, 40},  {6.2f, 0, 40},     {6.2f, 0, 40}};
    for (const auto& [x, length, bend] : frames) {
        trail.Follow(At(x), Frame);
        EXPECT_NEAR(trail.Length, length, 1e-4) << x;
        EXPECT_NEAR(trail.Bend, bend, 0.01) << x;
    }
}

TEST(Trail, BendsTowardsTheGroundWhicheverWayItPoints) {
    for (const float pitch : {90.0f, -90.0f}) {
        TrailComponentData trail;
        trail.Follow(At(1, pitch), Frame);
        trail.Follow(At(1.1f, pitch), Frame);
        EXPECT_NEAR(trail.Angle, pitch > 0 ? 90 : 270, 0.01);
        EXPECT_EQ(trail.Bend, 0) << "a straight flight";
    }
}

}  // namespace trail_test
