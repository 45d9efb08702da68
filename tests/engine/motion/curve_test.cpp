/*
 * Reads curves and gradients before, on, between and after their keys. Outside the keys the
 * nearest one holds, and without keys the result is the default value.
 */
#include "engine/motion/curve.h"

#include <gtest/gtest.h>

namespace curve_test {

TEST(Curve, PassesSmoothlyThroughItsKeys) {
    const Curve wave{
        {{.time = 1, .value = 2}, {.time = 3, .value = 4, .inTangent = 0, .outTangent = 1}, {5, 4, -1, 0}}};
    EXPECT_FLOAT_EQ(wave.At(-10), 2);
    EXPECT_FLOAT_EQ(wave.At(1), 2);
    // With flat tangents a quarter of the way gives 3/16 - 2/64 = 0.15625 of the rise of 2.
    EXPECT_FLOAT_EQ(wave.At(1.5f), 2.3125f);
    EXPECT_FLOAT_EQ(wave.At(2), 3);
    EXPECT_FLOAT_EQ(wave.At(3), 4);
    // Both keys have the value 4; the tangents 1 and -1 over 2 seconds lift the middle by 0.25
    // each.
    EXPECT_FLOAT_EQ(wave.At(4), 4.5f);
    EXPECT_FLOAT_EQ(wave.At(99), 4);
    EXPECT_FLOAT_EQ(Curve().At(1), 0);

    const Curve steps = Curve::Straight({{0, 0}, {1, 0.25f}, {1, 5}, {2, 6}});
    EXPECT_FLOAT_EQ(steps.At(0.5f), 0.125f);
    // Two keys at one time make a jump, and the later one counts at that very moment.
    EXPECT_FLOAT_EQ(steps.At(1), 5);
    EXPECT_FLOAT_EQ(steps.At(1.5f), 5.5f);
}

TEST(Gradient, BlendsFromKeyToKey) {
    const Gradient gradient{{{0.2f, {1, 0, 0, 1}}, {0.6f, {0, 1, 0, 0}}}};
    EXPECT_EQ(gradient.At(0), (Color{1, 0, 0, 1}));
    // 0.3 lies a quarter of the way from 0.2 to 0.6.
    EXPECT_FLOAT_EQ(gradient.At(0.3f).g, 0.25f);
    EXPECT_FLOAT_EQ(gradient.At(0.3f).a, 0.75f);
    EXPECT_EQ(gradient.At(1), (Color{0, 1, 0, 0}));
    EXPECT_EQ(Gradient().At(1), Color{});
}

}  // namespace curve_test
