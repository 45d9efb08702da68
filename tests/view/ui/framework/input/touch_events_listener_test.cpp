#include "view/ui/framework/input/touch_events_listener.h"

#include <gmock/gmock.h>

#include "engine/ui/core/canvas.h"
#include "engine/ui/core/graphic.h"
#include "view/test_game.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace touch_events_listener_test {

constexpr Vector2 Middle = {640, 360};

class TouchRouting : public testing::Test {
protected:
    // Records what the listener with this priority receives.
    bool Listen(int priority, const Owner& listener, bool takes = false) {
        return game.touches.ListenTouchEventsByPriority(priority, listener, [=, this](const Touch& touch) {
            heard.push_back(priority);
            phases.push_back(touch.phase);
            return takes;
        });
    }

    std::vector<int> TakeHeard() { return std::exchange(heard, {}); }

    TestGame game;
    Owner owner;
    std::vector<int> heard;
    std::vector<TouchPhase> phases;
};

TEST_F(TouchRouting, AsksByFallingPriority) {
    for (const int priority : {1, 5, 3, 4}) EXPECT_TRUE(Listen(priority, owner));
    EXPECT_FALSE(Listen(3, owner));
    EXPECT_FALSE(Listen(TouchEventPriorities::GLOBAL_CLICK_PRI, owner)) << "the clicks are looked for first";

    game.Touch(0, TouchPhase::Began, Middle);
    EXPECT_THAT(TakeHeard(), ElementsAre(5, 4, 3, 1));
}

// Some devices never reuse the numbers of fingers.
TEST_F(TouchRouting, AListenerKeepsItsFingerUntilThatLifts) {
    Listen(3, owner, true);
    Listen(1, owner);
    game.Touch(10, TouchPhase::Began, Middle);
    game.Touch(10, TouchPhase::Moved, Middle + Vector2{0, 50});
    EXPECT_THAT(TakeHeard(), ElementsAre(3, 3));

    // Two fingers are a gesture. If the first one is lifted, the second one counts as a new finger.
    game.Touch(11, TouchPhase::Began, Middle);
    game.Touch(10, TouchPhase::Ended, Middle);
    EXPECT_THAT(TakeHeard(), IsEmpty());
    game.Touch(11, TouchPhase::Moved, Middle);
    EXPECT_EQ(phases.back(), TouchPhase::Began);
    game.Touch(11, TouchPhase::Ended, Middle);
    EXPECT_THAT(TakeHeard(), ElementsAre(3, 3));

    game.Touch(12, TouchPhase::Began, Middle);
    game.Touch(12, TouchPhase::Ended, Middle);
    EXPECT_THAT(TakeHeard(), ElementsAre(3, 3));
}

TEST_F(TouchRouting, WhoIsErasedHearsNoMoreOfHisFinger) {
    Listen(3, owner, true);
    game.Touch(0, TouchPhase::Began, Middle);
    game.touches.EraseListeningTouchEvent(3);
    game.touches.ListenPinchGesture(owner, [&](float) { heard.push_back(0); });
    game.touches.EraseZoomGestureListener(owner);
    game.Touch(0, TouchPhase::Ended, Middle);
    game.MoveMouse(Middle, 1);
    EXPECT_THAT(TakeHeard(), ElementsAre(3));
    EXPECT_TRUE(Listen(3, owner));
}

TEST_F(TouchRouting, AListenerEndsWithItsOwner) {
    auto scene = std::make_unique<Owner>();
    Listen(1, *scene, true);
    game.Touch(0, TouchPhase::Began, Middle);
    scene.reset();
    TakeHeard();
    game.Touch(0, TouchPhase::Moved, Middle);
    EXPECT_THAT(TakeHeard(), IsEmpty());
    EXPECT_TRUE(Listen(1, owner)) << "the next scene has the same listeners";
}

TEST_F(TouchRouting, TheMouseIsAFinger) {
    Listen(1, owner);
    const auto press = [](Input& input) { input.FeedMouse(true, Middle); };
    const auto release = [](Input& input) { input.FeedMouse(false, Middle); };
    game.Frame();
    game.Frame(press);
    game.Frame();
    game.Frame(release);
    game.Frame();
    EXPECT_THAT(phases, ElementsAre(TouchPhase::Began, TouchPhase::Moved, TouchPhase::Ended));
}

TEST_F(TouchRouting, AShortStillTouchIsAClick) {
    std::vector<Vector2> clicks;
    game.touches.ListenClickGesture(owner, [&](Vector2 position) { return clicks.push_back(position), true; });
    Owner second;
    game.touches.ListenClickGesture(second, [&](Vector2) { return ADD_FAILURE() << "it was taken", true; });

    const auto clicksAfter = [&](float pixels, double seconds) {
        clicks.clear();
        game.Touch(0, TouchPhase::Began, Middle);
        game.Touch(0, TouchPhase::Moved, Middle + Vector2{pixels, 0}, 0.01);
        game.Touch(0, TouchPhase::Ended, Middle, seconds - 0.01);
        return clicks.size();
    };
    EXPECT_EQ(clicksAfter(20, 0.299), 1u);
    EXPECT_EQ(clicks[0], Middle);
    EXPECT_EQ(clicksAfter(21, 0.1), 0u);
    EXPECT_EQ(clicksAfter(0, 0.31), 0u);

    game.Touch(0, TouchPhase::Began, Middle);
    game.Touch(0, TouchPhase::Ended, Middle, 0.8);
    EXPECT_EQ(clicks.size(), 1u) << "the frame was slow, not the player";
    game.Touch(0, TouchPhase::Began, Middle);
    game.Touch(0, TouchPhase::Ended, Middle + Vector2{21, 0});
    EXPECT_EQ(clicks.size(), 1u) << "a swipe that ends in the frame in which it moves";

    // A click does not count right after the interface at its place has disappeared.
    const auto cover = [&]() -> Object& {
        Object& interface = *game.app.Need<Scenes>().Root().AddChild("cover");
        interface.Add<Canvas>();
        interface.Add<Graphic>();
        return interface;
    };
    Object& first = cover();
    game.MoveMouse(Middle);
    game.Frame();
    first.DestroyNow();
    EXPECT_EQ(clicksAfter(0, 0.05), 0u);
    game.Frame({}, 0.2);
    EXPECT_EQ(clicksAfter(0, 0.05), 1u);

    Object& pressed = cover();
    game.Touch(0, TouchPhase::Began, Middle);
    pressed.DestroyNow();
    game.Frame({}, 0.2);
    game.Touch(0, TouchPhase::Ended, Middle);
    EXPECT_EQ(clicks.size(), 1u) << "the press was not for the land";
}

TEST_F(TouchRouting, NeitherFingerOfAPairClicks) {
    int clicks = 0;
    game.touches.ListenClickGesture(owner, [&](Vector2) { return ++clicks > 0; });
    const Vector2 other = Middle + Vector2{100, 0};
    for (const int last : {0, 1}) {
        for (const bool strays : {false, true}) {
            const Vector2 end = (last == 0 ? Middle : other) + Vector2{strays ? 5.0f : 0.0f, 0};
            game.Touch(0, TouchPhase::Began, Middle);
            game.Touch(1, TouchPhase::Began, other);
            game.Touch(1 - last, TouchPhase::Ended, last == 0 ? other : Middle);
            if (strays) game.Touch(last, TouchPhase::Moved, end);
            game.Touch(last, TouchPhase::Ended, end);
            EXPECT_EQ(clicks, 0) << last << strays;
        }
    }
    game.Touch(0, TouchPhase::Began, Middle);
    game.Touch(0, TouchPhase::Ended, Middle);
    EXPECT_EQ(clicks, 1);
}

TEST_F(TouchRouting, TwoFingersPinchAndTurn) {
    std::vector<float> pinches, turns;
    game.touches.ListenPinchGesture(owner, [&](float magnitude) { pinches.push_back(magnitude); });
    game.touches.ListenRotationGesture(owner, [&](float degrees) { turns.push_back(degrees); });

    game.Frame([](Input& input) {
        input.Feed(0, TouchPhase::Began, {700, 360});
        input.Feed(1, TouchPhase::Began, {600, 360});
    });
    EXPECT_THAT(pinches, IsEmpty());
    game.Touch(0, TouchPhase::Moved, {740, 360});
    game.Touch(0, TouchPhase::Moved, {600, 500});
    game.Touch(0, TouchPhase::Ended, {600, 500});
    EXPECT_THAT(pinches, ElementsAre(-2, 0, 0));
    EXPECT_THAT(turns, ElementsAre(90)) << "against the clock";

    pinches.clear();
    game.Frame([](Input& input) { input = {.wheel = 1}; });
    EXPECT_THAT(pinches, ElementsAre(2.25f));
}

}  // namespace touch_events_listener_test
