#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/random/seeded_random.h"
#include "engine/ui/controls/button.h"
#include "meta/game_at_the_menu.h"
#include "sim/building/building_model.h"
#include "sim/building/placement_rules.h"
#include "sim/core/game_timer.h"
#include "sim/data/match_tables.h"
#include "sim/match/match.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/hud/placing/placing_events.h"
#include "view/panels/choices/army_tabs.h"
#include "view/scenes/match_runner.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/screens/ui_view_system.h"

namespace play_by_touch_test {

// Somebody who has only the screen and a finger. What he asks of the match he could see there.
struct Newcomer : testing::Test, GameAtTheMenu {
    Scope& Scene() { return app.Need<Scenes>().Root().GetScope(); }
    template <typename T>
    const T& Read() {
        return GetMatch().Read<T>();
    }
    const BuildingDao* Standing(std::string_view key) {
        for (const BuildingDao* building : Read<BuildingModel>().GetBuildingList()) {
            const bool isDone = !building->damaged && building->building_state == BuildingStateType::BUILD_FINISHED;
            if (building->config->key == key && isDone) return building;
        }
        return nullptr;
    }

    Vector2 PixelOf(TileIndex tile) {
        const Vector3 pixel =
            Scene().Get<CameraUtil>().WorldToScreenPoint(MapAlgorithms::GetTilePositionByTileIndex(tile));
        return {pixel.x, pixel.y};
    }
    void TapAndWait(std::string_view path) {
        Tap(path);
        Wait(0.6);
    }

    void StartTown() {
        app.Need<LoadingManager>().SetFreeMapSeed(0, 0, 7);
        EnterMatch("difficulties/menu_difficulty_button");
        Wait(1);
        TapAndWait("buttons/start");
        ASSERT_TRUE(WaitFor([&] { return Standing("headquarter_0"); }));
    }

    // On good ground near the hall, towards which the view moves.
    void Build(const std::string& category, const std::string& key) {
        SCOPED_TRACE(key);
        TapAndWait("HeadquarterBtn");
        TapAndWait("BuildBtn");
        TapAndWait("tabs/" + category);
        TapAndWait(key);
        if (app.Need<Scenes>().Find("chosen/start")) TapAndWait("chosen/start");  // The chosen one needs no second tap.
        const auto& config = *Read<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>().Find(key);
        const TileIndex hall = Read<BuildingModel>().GetHeadquarter(LocalPlayer)->index;
        std::optional<TileIndex> place;
        for (int i = 0; i < 400 && !place; ++i) {
            const TileIndex tile = hall + TileIndex{i % 20 - 6, i / 20 - 10};
            if (Read<PlacementRules>().Examine(tile, config).CanBuild()) place = tile;
        }
        ASSERT_TRUE(place);
        for (int tap = 0; tap < 3; ++tap) {
            TapAt(PixelOf(*place));
            Wait(0.6);
        }
        ASSERT_TRUE(Named<Button>("btn_Confirm").interactable);
        TapAndWait("btn_Confirm");
        if (app.Need<Scenes>().Find("btn_square_cancle")) TapAndWait("btn_square_cancle");
        ASSERT_TRUE(WaitFor([&] { return Standing(key); }));
    }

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

    // New soldiers, if there are any in the hand.
    void TakeCard() {
        Wait(1);
        Ref<Object> card = Named("hand").Child(0);
        for (const Ref<Object>& other : Named("hand").Children()) {
            if (other->Get<LevelUpTabAddSoldierGroup>()) card = other;
        }
        TapAt(RectTransform::Of(*card).WorldRect().Center());
        Wait(1);
        TapAndWait("buttons/take");
        Wait(1);
    }
};

TEST_F(Newcomer, GrowsATownAndSendsItsArmy) {
    StartTown();
    Build("food", "farmland_0");
    Build("pop", "house_0");

    TapAndWait("MillitaryBtn");
    for (int day = 0; day < 10 && !Named<Button>("buttons/pay").interactable; ++day) {
        TapAndWait("buttons/not_yet");
        Wait(20);
        TapAndWait("MillitaryBtn");
    }
    TapAndWait("buttons/pay");
    TakeCard();
    const auto groups = [&] { return Read<SoldierModel>().GetPlayerSoldierGroupList(); };
    ASSERT_TRUE(WaitFor([&] { return !groups().empty() && app.Need<Scenes>().Find("soldier_group_btn"); }));
    const auto target = [&] { return Read<SoldierModel>().GetSoldierListByGroupId(groups()[0]->groupId)[0]->target; };
    Wait(1);
    const SoldierCell before = target();
    Drag(MiddleOf("soldier_group_btn"), Vector2{640, 300} - MiddleOf("soldier_group_btn"), 30, 10);
    EXPECT_TRUE(WaitFor([&] { return target() != before; }));

    const auto hasLearned = [&] { return Read<LevelUpModel>().IsAbleToUpgradeLevel(); };
    for (int house = 0; house < 4 && !hasLearned(); ++house) Build("pop", "house_0");
    TapAndWait("ResearchBtn");
    TakeCard();

    const TileIndex house = Standing("house_0")->index;
    TapAndWait("HeadquarterBtn");
    TapAt(PixelOf(house));
    Wait(1);
    TapAndWait("building_operation_view/holder/remove");
    TapAndWait("buttons/confirm");
    EXPECT_TRUE(WaitFor([&] { return !Read<BuildingModel>().GetBuildingDaoByIndex(house); }));

    const Match& match = Scene().Need<HostedMatch>().match;
    const MatchRecord record = MatchRecord::FromText(match.Record().ToText());
    LocalServer server(record);
    Match again(app, record.setup, server, record.save);
    again.Start();
    while (server.IsPlayBack()) again.Update(0.1);
    EXPECT_EQ(again.Hash().FullValue(), match.Hash().FullValue());

    const size_t buildings = Read<BuildingModel>().GetBuildingList().size();
    TapAndWait("settings_btn");
    TapAndWait("buttons/leave");
    TapAndWait("buttons/confirm");
    ASSERT_TRUE(WaitFor([&] { return SceneName() == MenuSceneName && Named("page/continue").IsActive(); }));
    Wait(1);
    EnterMatch("page/continue");
    EXPECT_EQ(Read<BuildingModel>().GetBuildingList().size(), buildings);
}

// MONKEY_TOUCHES=100000 meta_tests --gtest_filter='*Monkey*' goes on for long.
TEST_F(Newcomer, AMonkeyLeavesNothingBehind) {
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

}  // namespace play_by_touch_test
