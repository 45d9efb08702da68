#include <gmock/gmock.h>

#include "sim/building/resource_model.h"
#include "sim/data/guide_rules.h"
#include "sim/units/progress/lab_model.h"
#include "sim/units/soldiers/soldier_groups.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/building/building_selection.h"
#include "view/lessons/steps/camera_steps.h"
#include "view/lessons/steps/dialog_steps.h"
#include "view/lessons/steps/enemy_steps.h"
#include "view/lessons/steps/town_steps.h"
#include "view/test_town_scene.h"

namespace spare_steps_test {

// Mostly steps that no lesson uses yet, each alone in a town.
struct SpareSteps : testing::Test, TestTownScene {
    SpareSteps() : TestTownScene({.seed = 1, .lesson = RulesOfGuide("guide_level_test")}) {}

    enum Outcome { Finished, Broken, Waiting };
    Outcome Await(GuideStepBase& step, double seconds = 8) {
        for (double time = 0; time < seconds; time += FrameTime) {
            if (step.CheckFinish()) return step.OnStepFinish(), Finished;
            if (step.CheckBreak()) return step.OnStepBreak(), Broken;
            step.OnUpdate();
            Frame();
        }
        return Waiting;
    }

    // Checks that the step waits until `act` has been called, and then finishes.
    template <typename Step, typename... Arguments>
    void ExpectToTeach(const std::function<void()>& act, Arguments&&... arguments) {
        SCOPED_TRACE(typeid(Step).name());
        Step step(std::forward<Arguments>(arguments)...);
        step.OnStepEnter(stage);
        EXPECT_EQ(Await(step, 1), Waiting);
        act();
        EXPECT_EQ(Await(step), Finished);
    }

    template <typename Step, typename... Arguments>
    void Do(Arguments&&... arguments) {
        Step step(std::forward<Arguments>(arguments)...);
        step.OnStepEnter(stage);
        EXPECT_EQ(Await(step), Finished);
        Seconds(0.5);  // The request is a command, which takes a tick.
    }

    GuideStage stage{Scene()};
    const TileIndex hall = buildings.GetHeadquarter(Everybody)->index;
};

TEST_F(SpareSteps, TeachToLookAround) {
    const std::string words = "guide_dialog_intro_0";
    ExpectToTeach<GuideStepRotateCamera>(
        [&] {
            for (int frame = 0; frame < 60; ++frame) Frame([](Input& input) { input.keysHeld.set('q'); });
        },
        "");
    ExpectToTeach<GuideStepClickMapButton>([&] { Tap("map/size"); }, true, words, TipDirection::Left);
    ExpectToTeach<GuideStepUseMiniMap>(
        [&] {
            TapAt(MiddleOf("map/touch") + Vector2{40, 0});
        },
        words, 5.0f, 500.0f, true);
    ExpectToTeach<GuideStepClickMapButton>([&] { Tap("map/size"); }, false, words, TipDirection::Left);

    GuideStepUseMiniMap tooEarly(words, 5, 500, true);
    tooEarly.OnStepEnter(stage);
    EXPECT_EQ(Await(tooEarly), Broken) << "the map is small";
}

// The zoom counts even while the text is still appearing.
TEST_F(SpareSteps, AFewNotchesOfTheWheelAreAZoom) {
    const float start = stage.camera.CameraDistance();
    const auto turn = [this](GuideStepBase& step, float notches) {
        step.OnStepEnter(stage);
        for (int notch = 0; notch < 3; ++notch) MoveMouse({640, 600}, notches);
        return Await(step, 1);
    };
    GuideStepCameraZoomIn closer("guide_dialog_camera_2");
    EXPECT_EQ(turn(closer, -1), Finished);
    EXPECT_LT(stage.camera.CameraDistance(), start);
    EXPECT_GT(stage.camera.CameraDistance(), stage.camera.GetCameraDistanceRange().min + 5) << "it has room left";
    GuideStepCameraZoomOut back("guide_dialog_camera_3");
    EXPECT_EQ(turn(back, 1), Finished);
}

TEST_F(SpareSteps, APlayerWithoutAWheelPassesTheZoomLessons) {
    constexpr double LongEnough = 25;
    GuideStepCameraZoomIn closer("guide_dialog_camera_2");
    closer.OnStepEnter(stage);
    EXPECT_EQ(Await(closer, LongEnough), Finished);
    GuideStepCameraZoomOut back("guide_dialog_camera_3");
    back.OnStepEnter(stage);
    EXPECT_EQ(Await(back, LongEnough), Finished);
}

TEST_F(SpareSteps, TalkAndPointAtBuildings) {
    const std::string words = "guide_dialog_intro_0";
    ExpectToTeach<GuideStepShowGuideDialogAutoClose>([] {}, words);
    EXPECT_FALSE(stage.IsTalking());
    ExpectToTeach<GuideStepFingerClickBuildingWithDialog>([&] { Scene().Get<BuildingSelection>().SelectAt(hall); },
                                                          hall, words);
    EXPECT_FALSE(stage.IsTalking());
    ExpectToTeach<GuideStepShowBossDialog>(
        [&] {
            for (int tap = 0; tap < 3; ++tap) TapAt({640, 360}), Seconds(1);
        },
        std::vector{words});
}

TEST_F(SpareSteps, WaitForWhatTheTownHas) {
    const auto grant = [this](int wood) { return [this, wood] { stage.Grant({{"wood", wood}}); }; };
    const int wood = match.Need<ResourceModel>().GetResourceLeftByKey("wood");
    ExpectToTeach<GuideStepWaitForResource>(grant(7), std::vector<ResourceKeyPair>{{"wood", wood + 5}});
    ExpectToTeach<GuideStepWaitForResourceSame>(grant(-2), std::vector<ResourceKeyPair>{{"wood", wood + 5}});

    const auto build = [this](const char* key, TileIndex offset) { return [=, this] { Add(key, offset); }; };
    const auto oneHouse = std::make_shared<GuideStepTaskBuildBuilding>(0, "house_0", 1);
    EXPECT_THAT(oneHouse->GetTaskString(stage), testing::HasSubstr("0/1"));
    EXPECT_THAT(oneHouse->GetFinishedString(stage), testing::HasSubstr("1/1")) << "when it is ticked before it stands";
    ExpectToTeach<GuideStepHasBuilding>(build("house_0", {-6, 0}), oneHouse);
    BuildingDao& house = *buildings.GetBuildingDaoByIndex(hall + TileIndex{-6, 0});
    life.Ruin(house);
    ExpectToTeach<GuideStepRepairBuilding>([&] { life.Recover(house); },
                                           std::make_shared<GuideStepTaskRepairBuilding>(0, house.index));
    ExpectToTeach<GuideStepWaitProductionSatisfied>(build("logging_camp_0", {8, 0}),
                                                    std::make_shared<GuideResourceProductionTask>(0, "wood", 13));
}

TEST_F(SpareSteps, ChangeTheMatch) {
    Do<GuideStepUnlockLabItem>("wall");
    const LabItemConfig* wall = match.Need<MatchTables>().Of(LocalPlayer).Get<LabItemConfig>().Find("wall");
    EXPECT_TRUE(match.Need<LabModel>().IsLabItemUnlocked(wall->id));

    const SoldierGroupDao* group = match.Need<SoldierGroups>().AddSoldierGroup(0, 0, 0);
    Do<GuideStepUpgradeSoldierGroupToBeforeMax>(group->groupId);
    EXPECT_EQ(group->level, int(group->config->soldier_count_list.size()) - 2);

    Do<GuideStepSpawnEnemy>(hall + TileIndex{30, 0}, 12, 50);
    EXPECT_GT(stage.EnemyCount(), 0);
}

}  // namespace spare_steps_test
