#include "view/effects/selected_object_color.h"

#include <gtest/gtest.h>

#include <utility>

namespace selected_object_color_test {

TEST(SelectedObjectColor, PulsesOnceAPeriodAndCourageGoesFirst) {
    const HurtEffectEditor looks = {.selectedObjectColorChangeDuration = 2,
                                    .selectedObjectColorLerpTo = {0, 1, 0, 0.8f},
                                    .embraveObjectColorLerpTo = {1, 0, 0, 0.5f}};
    for (const auto& [time, alpha] : {std::pair{0.5, 0.566}, {1, 0.8}, {2, 0}, {3, 0.8}})
        EXPECT_NEAR(SelectedObjectColor(true, false, looks, time).a, alpha, 0.001) << time;
    EXPECT_EQ(SelectedObjectColor(true, true, looks, 1), looks.embraveObjectColorLerpTo);
    EXPECT_EQ(SelectedObjectColor(false, false, looks, 1), (Color{1, 1, 1, 0}));
}

}  // namespace selected_object_color_test
