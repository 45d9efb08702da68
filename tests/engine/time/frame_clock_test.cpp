/*
 * Drives a frame clock from a manual source and checks that scaled, unscaled and fixed time
 * advance with the frames and pause while suspended.
 */
#include "engine/time/frame_clock.h"

#include <gtest/gtest.h>

namespace frame_clock_test {

TEST(FrameClock, ScalesItsTimeAndStandsStillInTheBackground) {
    ManualTime source;
    source.Advance(100);
    FrameClock clock(source);
    source.Advance(0.5);
    clock.BeginFrame();
    clock.SetScale(0.1f);
    source.Advance(0.25);
    // Time stands still between frames at 0.5, whereas RealTime reads the source at once.
    EXPECT_DOUBLE_EQ(clock.Time(), 0.5);
    EXPECT_DOUBLE_EQ(clock.RealTime(), 0.75);
    clock.BeginFrame();
    EXPECT_FLOAT_EQ(clock.DeltaTime(), 0.025f);
    EXPECT_FLOAT_EQ(clock.UnscaledDeltaTime(), 0.25f);
    // Steps of 0.02 fit 26 times into 0.525 and 37 times into 0.75.
    EXPECT_NEAR(clock.FixedTime(), 0.52, 1e-9);
    EXPECT_NEAR(clock.FixedUnscaledTime(), 0.74, 1e-9);

    clock.Suspend();
    source.Advance(60);
    clock.BeginFrame();
    EXPECT_FLOAT_EQ(clock.UnscaledDeltaTime(), 0);
    source.Advance(60);
    clock.Resume();
    source.Advance(0.25);
    clock.BeginFrame();
    // The 120 seconds around the suspension are missing: 0.75 + 0.25 = 1.
    EXPECT_DOUBLE_EQ(clock.UnscaledTime(), 1);
    EXPECT_EQ(clock.FrameCount(), 4);
}

}  // namespace frame_clock_test
