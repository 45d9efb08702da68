#include "engine/screen/input.h"

#include <gtest/gtest.h>

namespace input_test {

TEST(Input, NoBeginningAndNoEndOfATouchIsLost) {
    Input input;
    input.Feed(7, TouchPhase::Began, {1, 1});
    input.Feed(7, TouchPhase::Moved, {2, 2});
    input.Feed(7, TouchPhase::Ended, {3, 3});
    input.Feed(7, TouchPhase::Began, {9, 9});  // The second tap begins in the same frame.
    ASSERT_EQ(input.touches.size(), 2u);
    EXPECT_EQ(input.touches[0].phase, TouchPhase::Began);
    EXPECT_EQ(input.touches[0].position, (Vector2{1, 1}));

    input.BeginFrame();
    EXPECT_EQ(input.touches[0].phase, TouchPhase::Ended);
    EXPECT_EQ(input.touches[1].phase, TouchPhase::Stationary);
    input.Feed(7, TouchPhase::Moved, {8, 8});
    EXPECT_EQ(input.touches[0].position, (Vector2{1, 1}));
    EXPECT_EQ(input.touches[1].phase, TouchPhase::Moved);

    input.BeginFrame();
    ASSERT_EQ(input.touches.size(), 1u);
    input.Feed(7, TouchPhase::Ended, {8, 8});
    input.BeginFrame();
    EXPECT_TRUE(input.touches.empty());
}

TEST(Input, AClickWithinAFrameIsNotLost) {
    Input input;
    input.FeedMouse(true, {1, 1});
    input.FeedMouse(false, {1, 1});
    EXPECT_TRUE(input.mousePressed && input.mouseHeld && !input.mouseReleased);
    input.BeginFrame();
    EXPECT_TRUE(!input.mousePressed && !input.mouseHeld && input.mouseReleased);
    input.BeginFrame();
    EXPECT_FALSE(input.mouseReleased);

    input.FeedMouse(true, {1, 1});
    input.BeginFrame();
    input.FeedMouse(false, {1, 1});
    EXPECT_TRUE(!input.mouseHeld && input.mouseReleased);
}

TEST(Input, AKeyThatIsTappedWithinAFrameCountsAsHeldInIt) {
    Input input;
    input.FeedKey('q', true);
    input.FeedKey('q', false);
    EXPECT_TRUE(input.IsHeld('q'));
    input.BeginFrame();
    EXPECT_FALSE(input.IsHeld('q'));
}

}  // namespace input_test
