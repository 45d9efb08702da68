#include "sim/math/vectord.h"

#include <gtest/gtest.h>

namespace mathd_test {

using namespace Mathd;

TEST(Mathd, ApproximatesToTheBit) {
    EXPECT_EQ(Sqrt(2).Raw(), 6074000996);
    EXPECT_EQ(Sqrt(100).Raw(), 42952435456);
    EXPECT_EQ(Sqrt(1), Fix::One);
    EXPECT_EQ(Sqrt(-4), Fix::Zero);
    EXPECT_EQ(Sin(PIHalf).Raw(), 4294967300);
    EXPECT_EQ(Sin(PI).Raw(), -8);
    EXPECT_EQ(Sin(0), Fix::Zero);
    EXPECT_EQ(Cos(0), Sin(PIHalf));
    EXPECT_EQ(Acos(0), PIHalf);
    EXPECT_EQ(Acos(1), Fix::Zero);
    EXPECT_EQ(Acos(-1).Raw(), PI.Raw() - 1);
    EXPECT_NEAR(double(Acos(Fix(0.5))), 1.04694, 1e-5);
}

TEST(Mathd, Powers) {
    EXPECT_NEAR(double(Pow(2, 10)), 1023.99999, 1e-5);
    EXPECT_NEAR(double(Pow(2, 3)), 7.99999997, 1e-8);
    EXPECT_NEAR(double(Pow(10, 2)), 100.0014, 1e-4);
    EXPECT_NEAR(double(Pow(2, -1)), 0.5, 1e-6);
    EXPECT_EQ(Pow(0, 0), Fix::One);
    EXPECT_EQ(Pow(0, 2), Fix::Zero);
    EXPECT_EQ(Pow(2, 40), Fix::MaxValue);
    EXPECT_EQ(Pow(2, -40), Fix::Zero);
    EXPECT_THROW(Pow(-1, 2), std::out_of_range);
}

TEST(Mathd, RoundsAndClamps) {
    EXPECT_EQ(RoundToInt(Fix(2.5)), 3);
    EXPECT_EQ(RoundToInt(Fix(-2.5)), -2);
    EXPECT_EQ(FloorToInt(Fix(-0.5)), -1);
    EXPECT_EQ(CeilToInt(Fix(0.25)), 1);
    EXPECT_EQ(Clamp(5, 10, 3), Fix(10));
    EXPECT_EQ(Lerp(Fix(0.25), 4, 8), Fix(5));
}

TEST(Vectord, MeasuresAndTurns) {
    const Vector3d v(3, 4, 0);
    EXPECT_EQ(v.Magnitude().Raw(), 21476217728);
    EXPECT_EQ(v.Normalized(), Vector3d(Fix::FromRaw(2576803494), Fix::FromRaw(3435737992), 0));
    EXPECT_EQ(Vector3d().Normalized(), Vector3d());
    EXPECT_EQ(Vector2d().Normalized(), Vector2d());
    EXPECT_EQ(v / Fix::Zero, Vector3d());
    EXPECT_EQ(Vector3d::RotateAround({1, 0, 0}, {0, 1, 0}, PIHalf),
              Vector3d(Fix::FromRaw(-8), 0, Fix::FromRaw(-4294967300)));
    EXPECT_NEAR(double(Vector3d::Angle({1, 0, 0}, {0, 1, 0})), 89.99999998, 1e-7);
    EXPECT_NEAR(double(Vector3d::Angle({1, 2, 3}, {-1, -2, -3})), 179.99999995, 1e-6);
    EXPECT_EQ(BezierUtil::Bezier2({1, 0, 0}, {5, 5, 5}, {0, 2, 0}, 0), Vector3d(1, 0, 0));
    EXPECT_EQ(BezierUtil::Bezier2({1, 0, 0}, {5, 5, 5}, {0, 2, 0}, 1), Vector3d(0, 2, 0));
    EXPECT_EQ(Vector2d(TileIndex{3, -4}), Vector2d(3, -4));
}

}  // namespace mathd_test
