/*
 * Checks the conventions that the math types share: the sense of rotation, the order of matrix
 * products and the direction in which a camera looks. Most checks turn or project a point whose
 * result can be worked out by hand, and compare with a small tolerance.
 */
#include <gtest/gtest.h>

#include "engine/math/bezier_util.h"
#include "engine/math/matrix.h"

namespace math_test {

void ExpectNear(Vector3 actual, Vector3 expected) {
    EXPECT_LT(Distance(actual, expected), 1e-4f) << actual.x << " " << actual.y << " " << actual.z;
}

TEST(Quaternion, TurnsAsTheGameCountsAngles) {
    // Forward is +z. A positive turn about y leads it to +x, and one about x tips it down.
    ExpectNear(Quaternion::FromEuler({0, 90, 0}) * Vector3{0, 0, 1}, {1, 0, 0});
    ExpectNear(Quaternion::FromEuler({90, 0, 0}) * Vector3{0, 0, 1}, {0, -1, 0});
    ExpectNear(Quaternion::FromEuler({0, 0, 90}) * Vector3{1, 0, 0}, {0, 1, 0});
    // The angle about x stays clear of straight up and down, where turns about y and z can't be
    // told apart and the way back would be ambiguous.
    for (const Vector3 angles : {Vector3{30, 200, 10}, {350, 5, 300}, {0, 0, 0}, {89, 359, 1}}) {
        const Vector3 back = Quaternion::FromEuler(angles).Euler();
        EXPECT_LT(Distance(back, angles), 0.05f) << angles.x << " " << angles.y << " " << angles.z;
    }
}

TEST(Quaternion, LooksAndTurnsBetweenDirections) {
    // The list includes straight up and down, and the exact opposite of +z, where a cross product
    // with the direction gives no axis to turn about.
    for (const Vector3 direction : {Vector3{1, 2, 3}, {-1, 0, 0}, {0, 1, 0}, {0, -1, 0}, {0, 0, -1}, {-2, 0.1f, -3}}) {
        ExpectNear(Quaternion::Look(direction) * Vector3{0, 0, 1}, Normalized(direction));
        ExpectNear(Quaternion::Between({0, 0, 1}, direction) * Vector3{0, 0, 1}, Normalized(direction));
    }
    EXPECT_GT((Quaternion::Look({1, 1, 1}) * Vector3{0, 1, 0}).y, 0);
    const Quaternion quarter = Quaternion::FromEuler({0, 90, 0});
    // Half of a quarter turn is 45 degrees, which points evenly between +z and +x.
    ExpectNear(Slerp({}, quarter, 0.5f) * Vector3{0, 0, 1}, Normalized(Vector3{1, 0, 1}));
}

TEST(Matrix4, InverseUndoesAndTheCameraLooksForward) {
    const Matrix4 placed = Matrix4::Placed({3, -1, 2}, Quaternion::FromEuler({10, 40, 70}), {2, 1, 0.5f});
    ExpectNear((placed.Inverse() * placed).Point({5, 6, 7}), {5, 6, 7});
    // The view is applied first and the perspective second, so the product has to be written in
    // this order.
    const Matrix4 camera =
        Matrix4::Perspective(60, 16.0f / 9, 0.1f, 100) * Matrix4::View({0, 5, 0}, Quaternion::FromEuler({0, 90, 0}));
    const Vector4 ahead = camera * Vector4{10, 6, 0, 1};
    // Before the division w is the distance in front of the camera, here 10 along +x.
    EXPECT_NEAR(ahead.w, 10, 1e-4);
    EXPECT_GT(ahead.y, 0);
    EXPECT_LT((camera * Vector4{10, 5, 1, 1}).x, 0);  // The camera looks along +x, so the axis +z is on its left.
    ExpectNear((camera.Inverse() * camera).Point({1, 2, 3}), {1, 2, 3});
}

TEST(BezierUtil, APathLeavesOutItsStartAndEndsAtItsEnd) {
    using BezierUtil::Bezier2Path;
    // At a quarter of the way the middle point weighs 0.375 and the end 0.0625, so x = 0.75 + 0.25
    // = 1 and y = 1.5.
    EXPECT_EQ(Bezier2Path({}, {2, 4, 0}, {4, 0, 0}, 4),
              (std::vector<Vector3>{{1, 1.5f, 0}, {2, 2, 0}, {3, 1.5f, 0}, {4, 0, 0}}));
    // The weights at a quarter are 27, 27, 9 and 1 out of 64, and coordinates of 64 make them
    // visible as whole numbers.
    EXPECT_EQ(Bezier2Path({}, {64, 0, 0}, {0, 64, 0}, {0, 0, 64}, 4).front(), (Vector3{27, 9, 1}));
    EXPECT_TRUE(Bezier2Path({}, {}, {}, 0).empty());
}

}  // namespace math_test
