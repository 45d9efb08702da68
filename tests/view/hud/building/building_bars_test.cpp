#include <gtest/gtest.h>

#include "view/test_town_scene.h"
#include "view/ui/widgets/basic/progress_bar.h"
#include "view/ui/widgets/followers/scene_icon_system.h"

namespace building_bars_test {

TEST(BuildingBars, ShowTheWorkOnASiteUntilItIsDone) {
    TestTownScene game;
    game.Wait(5);  // The headquarters has to unlock the land around it first.
    const auto count = [&] {
        return game.Scene().Get<SceneIconSystem>().IconHolder().GetAllWithin<ProgressBar>().size();
    };
    EXPECT_EQ(count(), 0u);
    game.Add("house_0", {6, 0}, false);
    game.Wait(0.5);
    EXPECT_EQ(count(), 1u);
    EXPECT_TRUE(game.WaitFor([&] { return count() == 0; }));
}

}  // namespace building_bars_test
