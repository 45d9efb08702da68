#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/random/seeded_random.h"
#include "meta/newcomer.h"
#include "view/hud/placing/placing_events.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/screens/ui_view_system.h"

namespace monkey_test {

struct Monkey : Newcomer {
    // From wherever a road was taken.
    void ReturnToMatch() {
        for (int second = 0; second < 60 && SceneName() != MatchSceneName; ++second) {
            Wait(1);
            if (SceneName() == MenuSceneName) Tap("difficulties/menu_difficulty_button");
            if (SceneName() == LoadingSceneName && Named<CanvasGroup>("continue").blocksRaycasts) Tap("continue");
        }
        ASSERT_EQ(SceneName(), MatchSceneName);
        Wait(8);
    }
};

// MONKEY_TOUCHES=100000 meta_tests --gtest_filter='*Monkey*' goes on for long.
TEST_F(Monkey, LeavesNothingBehind) {
    StartTown();
    const char* wanted = std::getenv("MONKEY_TOUCHES");
    SeededRandom random(7);
    const auto anywhere = [&] {
        return Vector2{float(random.Next(0, screen.Width())), float(random.Next(0, screen.Height()))};
    };
    for (int touch = 0; touch < (wanted ? std::atoi(wanted) : 500); ++touch) {
        const int choice = random.Next(0, 100);
        if (choice < 70) {
            TapAt(anywhere());
        } else if (choice < 85) {
            const Vector2 from = anywhere();
            Drag(from, anywhere() - from, 4);
        } else if (choice < 95) {
            MoveMouse(anywhere(), float(random.Next(-2, 3)));
        } else {
            screen.Resize(choice % 2 == 0 ? 1280 : 1024, 720);
        }
        Frames(3);
        if (SceneName() != MatchSceneName) ReturnToMatch();  // It has found the way out.
    }
    auto& panels = Scene().Need<PanelSystem>();
    Scene().Need<EventBus>().Dispatch<ON_CANCEL_BUILD_BUILDING>();
    for (int panel = 0; panel < 10 && panels.CurrentHasPanelShow(); ++panel) {
        panels.PopPanel();
        Wait(0.6);
    }
    Scene().Need<UIViewSystem>().HideAllMutexUIView();
    Wait(1);
    const auto& camera = Scene().Need<CameraHolder>();
    EXPECT_FALSE(camera.LockMoving.Locked() || camera.LockRotation.Locked() || camera.LockCameraDistance.Locked());
    EXPECT_FALSE(Scene().Need<UIViewSystem>().IsInBuildOrModifyState());
    for (const char* group : {"MainBtnList", "SoldierGroup", "SystemPanel", "minMapContainer"}) {
        const ElementState state = Named<RectTransform>(group).State();
        EXPECT_TRUE(state.interactable && state.opacity == 1) << group;
    }
}

}  // namespace monkey_test
