#include <gtest/gtest.h>

#include "meta/game_at_the_menu.h"
#include "sim/core/game_timer.h"
#include "view/guide/guide_system.h"
#include "view/ui/framework/transitions/intro_look.h"

namespace game_scene_born_anim_test {

struct Intro : testing::Test, GameAtTheMenu {
    Scope& Scene() { return app.Need<Scenes>().Root().GetScope(); }
    bool HoldsTheMatch() {
        return GetMatch().Read<GameTimer>().IsPause() && Scene().Get<GuideSystem>().LockGuideStep.Locked();
    }
};

TEST_F(Intro, HoldsMatchAndLessonAndLacksItsCloudsOnce) {
    app.Need<IntroLook>().ShowCloud = false;
    LookAtTowns();
    Tap(StartButton);
    ConfirmHero();
    PassLoadingScene();
    Frame();
    ASSERT_TRUE(IsInIntro());
    EXPECT_TRUE(HoldsTheMatch());
    EXPECT_FALSE(Named("game_scene_born_anim/cloud").IsActive());
    EXPECT_TRUE(Named("game_scene_born_anim/day").IsActive());
    EXPECT_TRUE(app.Need<IntroLook>().ShowCloud) << "the next one has them again";
    ASSERT_TRUE(WaitFor([this] { return !IsInIntro(); }));
    EXPECT_FALSE(HoldsTheMatch());
}

}  // namespace game_scene_born_anim_test
