#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/random/seeded_random.h"
#include "meta/newcomer.h"
#include "sim/units/enemies/enemy_model.h"
#include "view/hud/placing/placing_events.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/screens/ui_view_system.h"

namespace monkey_test {

struct Monkey : Newcomer {
    Vector2 Anywhere() { return {float(random.Next(0, screen.Width())), float(random.Next(0, screen.Height()))}; }

    void Touch() {
        const int choice = random.Next(0, 100);
        if (choice < 65) {
            TapAt(Anywhere());
        } else if (choice < 75) {
            const Vector2 place = Anywhere();
            TapAt(place);
            TapAt(place);
        } else if (choice < 87) {
            const Vector2 from = Anywhere();
            Drag(from, Anywhere() - from, 4);
        } else if (choice < 96) {
            MoveMouse(Anywhere(), float(random.Next(-2, 3)));
        } else {
            screen.Resize(choice % 2 == 0 ? 1280 : 1024, 720);
        }
        Frames(3);
    }

    void ReturnToMatch() {
        for (int second = 0; second < 60 && SceneName() != MatchSceneName; ++second) {
            Wait(1);
            if (SceneName() == MenuSceneName) {
                LookAtTowns();
                Tap(StartButton);
                ConfirmHero();
                WaitFor([this] { return SceneName() != MenuSceneName; });
            }
            if (SceneName() == LoadingSceneName && Named<CanvasGroup>("continue").blocksRaycasts) Tap("continue");
        }
        ASSERT_EQ(SceneName(), MatchSceneName);
        Wait(8);
    }

    // False while the player's hall is a ruin, and after the end of the match.
    bool IsPlaying() {
        const BuildingDao* hall = Read<BuildingModel>().GetHeadquarter(LocalPlayer);
        return hall && !hall->damaged && !Scene().Need<PanelSystem>().GameOver;
    }

    // None of these resources may become negative.
    void ExpectNothingOverdrawn() {
        for (const char* key : {"wood", "stone", "ink", "iron"})
            ASSERT_GE(Read<ResourceModel>().GetResourceLeftByKey(key), 0) << key;
    }

    void CloseAll() {
        auto& panels = Scene().Need<PanelSystem>();
        if (IsThere("new_confirm_view")) TapAndWait("new_confirm_view/window/buttons/cancel");
        Scene().Need<EventBus>().Dispatch<ON_CANCEL_BUILD_BUILDING>();
        const auto closePanels = [&] {
            for (int panel = 0; panel < 10 && panels.CurrentHasPanelShow(); ++panel) {
                IsThere("boss_event_panel") ? AnswerTheBoss() : panels.PopPanel();
                Wait(0.6);
            }
        };
        closePanels();
        Scene().Need<UIViewSystem>().HideAllMutexUIView();
        Wait(1);
        closePanels();  // A boss may have appeared meanwhile.
        if (Read<GameTimer>().IsPausedByPlayer()) TapAndWait("playBtn");
    }

    SeededRandom random{7 + GTEST_FLAG_GET(random_seed)};
};

// `MONKEY_TOUCHES=100000 meta_tests --gtest_filter='Monkey*'` runs for longer.
TEST_F(Monkey, LeavesNothingBehind) {
    StartTown();
    Recruit("level_up_tab_add_soldier_group", "soldier_group_btn");
    ASSERT_TRUE(Await([&] { return Read<EnemyModel>().GetCurrentEnemyGenerateId() > 0; }));
    const char* wanted = std::getenv("MONKEY_TOUCHES");
    for (int touch = 0; touch < (wanted ? std::atoi(wanted) : 500) || !IsPlaying(); ++touch) {
        SCOPED_TRACE(touch);
        Touch();
        if (SceneName() != MatchSceneName) ReturnToMatch();  // The monkey has found the way out.
        ExpectNothingOverdrawn();
        if (HasFatalFailure()) return;
    }
    CloseAll();
    EXPECT_FALSE(Scene().Need<PanelSystem>().CurrentHasPanelShow() || Read<GameTimer>().IsPause());
    EXPECT_EQ(Named("OverLayCanvas/cover").Scale().x, 0);
    const auto& camera = Scene().Need<CameraHolder>();
    EXPECT_FALSE(camera.LockMoving.Locked() || camera.LockRotation.Locked() || camera.LockCameraDistance.Locked());
    EXPECT_FALSE(Scene().Need<UIViewSystem>().IsInBuildOrModifyState());
    for (const char* group : {"MainBtnList", "SoldierGroup/bar", "SystemPanel", "minMapContainer"}) {
        const ElementState state = Named<RectTransform>(group).State();
        EXPECT_TRUE(state.interactable && state.opacity == 1) << group;
    }
}

}  // namespace monkey_test
