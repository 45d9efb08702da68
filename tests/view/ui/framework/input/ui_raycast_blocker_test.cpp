#include "view/ui/framework/input/ui_raycast_blocker.h"

#include <gtest/gtest.h>

#include "view/test_game.h"

namespace ui_raycast_blocker_test {

TEST(UIRaycastBlocker, SwallowsTapsUntilItsObjectGoes) {
    TestMatchScene game;
    int clicks = 0;
    const Owner listener;
    game.touches.ListenClickGesture(listener, [&](Vector2) { return ++clicks; });
    const auto tap = [&] {
        game.Frames(6);
        for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) game.Touch(0, phase, {99, 99});
    };
    for (int twice = 0; twice < 2; ++twice) Miscs::CreateUIRaycastBlocker(game.Scene());
    tap();
    EXPECT_EQ(clicks, 0);

    game.app.Need<Scenes>().Find<UIRaycastBlocker>()->GetObject().Destroy();
    tap();
    EXPECT_EQ(clicks, 1);
}

}  // namespace ui_raycast_blocker_test
