/*
 * Compares the easing functions with values worked out from their formulas. A plain ease takes the
 * time, the start, the change and the duration, in this order. GetEase finds one by style and
 * FunctionOf by kind, while others are built from curves. The last test applies them to vectors
 * and rotations, where a start and an end are given in place of a change.
 */
#include <gtest/gtest.h>

#include "engine/base/absent_error.h"
#include "engine/motion/ease_methods.h"

namespace ease_test {

using namespace ConcreteEaseMethods;
using namespace EaseMethods;

TEST(Ease, EveryStyleRunsFromItsStartToItsEnd) {
    constexpr int Styles = 37;
    for (int style = 0; style < Styles; ++style) {
        const Ease ease = GetEase(EaseStyle(style));
        // The formula of this style subtracts a thousandth of the change, so it ends at 3 + 4 -
        // 0.004.
        const float end = EaseStyle(style) == EaseStyle::ExpoEaseIn ? 6.996f : 7;
        EXPECT_EQ(ease(0, 3, 4, 2), 3) << style;
        EXPECT_FLOAT_EQ(ease(2, 3, 4, 2), end) << style;
    }
    EXPECT_EQ(*GetEase(EaseStyle::CubicEaseOut).target<EaseFunction*>(), &CubicEaseOut);
    // A number outside the enumeration gives an empty function, which must be checked before a
    // call.
    EXPECT_FALSE(GetEase(EaseStyle(Styles)));
    EXPECT_FALSE(GetEase(EaseStyle(-1)));
}

TEST(Ease, FollowsItsCurve) {
    const struct {
        const char* name;
        EaseFunction& ease;
        // The expected shares of the change after a quarter, a half and three quarters of the
        // duration. They may leave the range from 0 to 1 for the back and elastic kinds.
        float quarter, half, threeQuarters;
    } cases[] = {
        {"linear", LinearEaseInOut, 0.25f, 0.5f, 0.75f},
        {"quad in", QuadEaseIn, 0.0625f, 0.25f, 0.5625f},
        {"quad out", QuadEaseOut, 0.4375f, 0.75f, 0.9375f},
        {"cubic in and out", CubicEaseInOut, 0.0625f, 0.5f, 0.9375f},
        {"quart out", QuartEaseOut, 0.6835938f, 0.9375f, 0.9960938f},
        {"quint in and out", QuintEaseInOut, 0.015625f, 0.5f, 0.984375f},
        {"sine in", SineEaseIn, 0.0761205f, 0.2928932f, 0.6173166f},
        {"sine out", SineEaseOut, 0.3826834f, 0.7071068f, 0.9238795f},
        {"circle in", CircleEaseIn, 0.0317542f, 0.1339746f, 0.3385622f},
        {"expo in", ExpoEaseIn, 0.0045243f, 0.03025f, 0.1757767f},
        {"expo in and out", ExpoEaseInOut, 0.015625f, 0.5f, 0.984375f},
        {"back in", BackEaseIn, -0.0641366f, -0.0876975f, 0.1825903f},
        {"back out", BackEaseOut, 0.8174097f, 1.0876975f, 1.0641366f},
        {"back in and out", BackEaseInOut, -0.0996818f, 0.5f, 1.0996818f},
        {"bounce in", BounceEaseIn, 0.0273438f, 0.234375f, 0.5273438f},
        {"bounce out", BounceEaseOut, 0.4726562f, 0.765625f, 0.9726562f},
        {"elastic in", ElasticEaseIn, -0.0055243f, -0.015625f, 0.0883883f},
        {"elastic out", ElasticEaseOut, 0.9116117f, 1.015625f, 1.0055243f},
        {"elastic in and out", ElasticEaseInOut, 0.0119694f, 0.5f, 0.9880306f},
        {"quad by its kind", FunctionOf(EaseKind::InQuad), 0.0625f, 0.25f, 0.5625f},
        {"bounce by its kind", FunctionOf(EaseKind::OutBounce), 0.4726562f, 0.765625f, 0.9726562f},
        {"the default", FunctionOf(EaseKind::Unset), 0.4375f, 0.75f, 0.9375f},
        {"no kind at all", FunctionOf(EaseKind(99)), 0.4375f, 0.75f, 0.9375f},
    };
    for (const auto& [name, ease, quarter, half, threeQuarters] : cases) {
        EXPECT_NEAR(ease(0.25f, 0, 1, 1), quarter, 1e-6f) << name;
        // Another start, change and duration prove that the result scales: for linear, 10 + 20 *
        // 0.5 = 20.
        EXPECT_NEAR(ease(1, 10, 20, 2), 10 + 20 * half, 1e-5f) << name;
        EXPECT_NEAR(ease(0.75f, 0, 1, 1), threeQuarters, 1e-6f) << name;
    }
    EXPECT_FLOAT_EQ(QuadEaseIn(2, 0, 1, 1), 4);                  // The formula continues beyond its duration.
    EXPECT_EQ(EnumeratorNames<EaseKind>.back(), "InOutBounce");  // Templates can name every kind.
}

TEST(Ease, SwingsAsFarAsItIsTold) {
    // The last argument is the overshoot: 0.25 * (4 * 0.5 - 3) = -0.25.
    EXPECT_FLOAT_EQ(BackEaseInFull(0.5f, 0, 1, 1, 3), -0.25f);
    // The two-sided form widens the overshoot to 3 * 1.525 = 4.575. With t = 0.6 the result is 0.5
    // * 0.36 * (5.575 * 0.6 - 4.575) = -0.2214.
    EXPECT_FLOAT_EQ(BackEaseInOutFull(0.3f, 0, 1, 1, 3), -0.2214f);
    // The last two arguments are the height and the period of the swing. This early the wave has
    // grown to only 0.0046 below the start of 1.
    EXPECT_NEAR(ElasticEaseInFull(0.5f, 1, 2, 4, 3, 1), 0.9953547f, 1e-5f);
    EXPECT_NEAR(ElasticEaseOutFull(0.5f, 1, 2, 4, 3, 1), 3.8408964f, 1e-5f);
    EXPECT_NEAR(ElasticEaseInOutFull(3.2f, 1, 2, 4, 3, 1), 3.0229091f, 1e-5f);
}

TEST(Ease, IsMadeFromCurvesAndLevels) {
    const auto curve = std::make_shared<Curve>(Curve::Straight({{0, 0}, {0.5f, 0.5f}, {1, 2}}));
    // Only the time is used here, and the start, the change and the duration are ignored.
    EXPECT_FLOAT_EQ(FromAnimationCurve(curve)(0.25f, 5, 6, 7), 0.25f);
    for (const Ease& ease : {FromScalingAnimationCurve(curve), FromVerticalScalingAnimationCurve(curve)}) {
        // These two take the third number as the end and not as the change: half way is 2 + 0.5 *
        // (5 - 2) = 3.5.
        EXPECT_FLOAT_EQ(ease(1, 2, 5, 2), 3.5f);
        // Without a duration the end is returned at once, so there is no division by zero.
        EXPECT_FLOAT_EQ(ease(1, 2, 5, 0), 5);
    }
    EXPECT_THROW(FromScalingAnimationCurve(nullptr)(1, 0, 1, 2), AbsentError);
    // These control points lie on the diagonal, so the curve is a straight line and half the time
    // gives half the way.
    EXPECT_FLOAT_EQ(CubicBezier(0, 0, 1, 1)(1, 0, 1, 2), 0.5f);
}

TEST(Ease, LeadsValuesVectorsAndRotations) {
    EXPECT_FLOAT_EQ(EasedLerp(LinearEaseNone, 10, 20, 0.25f), 12.5f);
    // Half way the back ease stands at -0.0877, so over a distance of 10 the vector swings back to
    // about -0.88.
    EXPECT_LT(EaseVector2(BackEaseIn, {0, 1}, {10, 1}, 1, 2).x, -0.8f);
    const Quaternion start = Quaternion::FromEuler({0, 20, 0}), end = Quaternion::FromEuler({0, 80, 0});
    // A rotation doesn't follow the swing below its start: it stays at 20 degrees instead of going
    // back to about 14.7.
    EXPECT_NEAR(EaseQuaternion(BackEaseIn, start, end, 1, 2).Euler().y, 20, 1e-3f);
    EXPECT_NEAR(EaseQuaternion(LinearEaseNone, start, end, 1, 2).Euler().y, 50, 1e-3f);
}

}  // namespace ease_test
