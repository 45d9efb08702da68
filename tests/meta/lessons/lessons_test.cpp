#include <gtest/gtest.h>

#include <set>

#include "meta/lessons/guide_finish_panel.h"
#include "meta/pupil.h"
#include "sim/building/resource_model.h"
#include "sim/match/building_requests.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/building/building_selection.h"
#include "view/guide/guide_events.h"
#include "view/hud/map/fog_searcher_confirm_view.h"
#include "view/hud/placing/building_select_panel.h"
#include "view/hud/placing/placing_events.h"
#include "view/hud/placing/wall_place_holder.h"
#include "view/lessons/guide_level.h"
#include "view/ui/widgets/hints/hint_text.h"

namespace lessons_test {

struct Lesson {
    const char* name;
    int storyMap;
};
constexpr Lesson Lessons[] = {{"FirstTown", 0}, {"FirstFight", 1}, {"Ink", 2},   {"Fields", 3},   {"Woods", 4},
                              {"Soldiers", 5},  {"Towers", 6},     {"Traps", 7}, {"Workshops", 8}};

struct LessonsOfTheStory : testing::TestWithParam<Lesson>, Pupil {
    void LearnByDoingWhatTheGuideShows(std::string_view buildingMode);
    void LearnInSpiteOf(const std::function<void()>& doSomethingElse);
    // Whether the building that the player is placing cannot be seen, because another one stands there.
    bool IsNewBuildingHidden() {
        const Ref<BuildingPlaceHolder> building = Scene().Need<BuildingPlacement>().PlaceHolder();
        if (!building) return false;
        const PlacementReport report = GetMatch().Read<PlacementRules>().Examine(building->Index(), *building->config);
        return std::ranges::any_of(report.blockedTiles, [this](TileIndex tile) {
            return GetMatch().Read<MapGrid>().building.Get(tile, -1) != -1;
        });
    }
    void CloseEverything() {
        if (Scene().Get<GuideSystem>().CanCancelBph) Scene().Need<EventBus>().Dispatch<ON_CANCEL_BUILD_BUILDING>();
        Scene().Need<PanelSystem>().PopPanel();
    }
};
INSTANTIATE_TEST_SUITE_P(All, LessonsOfTheStory, testing::ValuesIn(Lessons),
                         [](const auto& lesson) { return lesson.param.name; });

TEST_P(LessonsOfTheStory, AreLearntByMovingTheLand) { LearnByDoingWhatTheGuideShows("move_with_camera"); }
TEST_P(LessonsOfTheStory, AreLearntByDraggingTheBuildings) { LearnByDoingWhatTheGuideShows("drag_move"); }

void LessonsOfTheStory::LearnByDoingWhatTheGuideShows(std::string_view buildingMode) {
    app.Need<SettingsUtil>().Choose(SettingKeys::BuildingMode, buildingMode);
    EnterLesson(GetParam().storyMap);
    const auto lesson = app.Need<Scenes>().Find<GuideLevelBase>();
    ASSERT_TRUE(lesson);
    constexpr int Patience = 60, MostMoments = 1000;
    int step = -1, tries = 0;
    for (int moment = 0; moment < MostMoments && tries < Patience && !Shown<GuideFinishPanel>(); ++moment) {
        if (lesson->CurrentStepIndex() != step) {
            step = lesson->CurrentStepIndex();
            tries = 0;
            EXPECT_FALSE(IsNewBuildingHidden()) << "at step " << step;
            KeepPicture(step);
        }
        zoomsIn = tries < Patience / 2;
        // Moments in which the player can only wait are not counted as tries.
        if (FollowTheGuide() || PursueHisGoal()) ++tries;
        Wait(0.5);
    }
    KeepPicture(step + 1);
    EXPECT_TRUE(Shown<GuideFinishPanel>()) << "he is stuck at step " << step;
}

// Once in each step, the player does something else than the lesson wants.
void LessonsOfTheStory::LearnInSpiteOf(const std::function<void()>& doSomethingElse) {
    UseMouse();
    EnterLesson(GetParam().storyMap);
    const auto lesson = app.Need<Scenes>().Find<GuideLevelBase>();
    ASSERT_TRUE(lesson);
    constexpr int MostMoments = 4000, Patience = 40;
    std::set<int> disturbed;
    for (int moment = 0, arrived = 0; moment < MostMoments && !Shown<GuideFinishPanel>(); ++moment) {
        if (disturbed.insert(lesson->CurrentStepIndex()).second) {
            doSomethingElse();
            arrived = moment;
        }
        if ((moment - arrived) % Patience == Patience - 1) CloseEverything();
        zoomsIn = moment / 30 % 2 == 0;
        if (!FollowTheGuide() && !PursueHisGoal()) Wait(0.5);
        Frame();
    }
    if (!Shown<GuideFinishPanel>()) KeepPicture(lesson->CurrentStepIndex());
    EXPECT_TRUE(Shown<GuideFinishPanel>()) << "he is stuck at step " << lesson->CurrentStepIndex();
}

// A quick player can close a panel before the spotlight blocks his taps.
TEST_P(LessonsOfTheStory, GoOnAfterEverythingWasClosedInEachStep) {
    LearnInSpiteOf([this] {
        CloseEverything();
        Wait(0.3);
    });
}

// The player presses everything twice, and the next thing at once.
TEST_P(LessonsOfTheStory, AreLearntInAHurry) {
    LearnInSpiteOf([this] {
        using enum GuideMarkType;
        constexpr int Presses = 10;
        FollowTheGuide();
        for (int press = 0; press < Presses && !Shown<GuideFinishPanel>(); ++press) {
            FollowTheGuide();
            for (const GuideMarkType next : {MilitaryButton, BuildingButton, ResearchButton}) TapMark(next);
        }
    });
}

struct QuickFingers : testing::Test, Pupil {
    template <typename Condition>
    bool HurryUntil(Condition isReached) {
        return WaitFor([&] { return isReached() || (FollowTheGuide(), false); });
    }
    bool IsFingerOn(GuideMarkType type) {
        const Ref<GuideFinger> finger = Shown<GuideFinger>();
        const Ref<GuideMark> mark = Scene().Get<GuideSystem>().GetGuideUIMark(type);
        return finger && mark && finger->followTarget == Ref<Object>(mark->GetObject()) && mark->GetObject().IsActive();
    }
};

TEST_F(QuickFingers, AreLedBackFromAnotherCard) {
    using enum GuideMarkType;
    EnterLesson(5);
    ASSERT_TRUE(HurryUntil([&] { return TapMark(LevelUpAddSoldier1); }));
    Wait(1);
    EXPECT_TRUE(IsFingerOn(LevelUpAddSoldier0));
}

TEST_F(QuickFingers, AreLedBackFromAnotherCategory) {
    using enum GuideMarkType;
    EnterLesson(2);
    ASSERT_TRUE(HurryUntil([&] { return IsFingerOn(ConfirmBuildButton); }));
    app.Need<Scenes>().Find<BuildingSelectPanel>()->OnCategoryButtonClicked("food");
    Wait(1);
    EXPECT_TRUE(IsFingerOn(BuildingCategoryPopulation));
}

TEST_F(QuickFingers, BeginABuildingByADoubleTapOnItsCard) {
    using enum GuideMarkType;
    EnterLesson(2);
    ASSERT_TRUE(HurryUntil([&] { return IsFingerOn(BuildingTabHouse); }));
    Wait(1);
    TapTwice("house_0");
    Wait(1);
    EXPECT_TRUE(Scene().Need<BuildingPlacement>().PlaceHolder());
}

TEST_F(QuickFingers, MayPullAWallByItsKnob) {
    EnterLesson(1);
    ASSERT_TRUE(HurryUntil([&] { return IsFingerOn(GuideMarkType::WallOperationArrowLeft); }));
    Wait(1);
    const auto& view = Scene().Get<CameraUtil>();
    const Vector3 from = view.WorldToScreenPoint({75, 1, 103}), to = view.WorldToScreenPoint({70, 1, 103});
    Drag(MiddleOf("wall_confirm_view/handle"), {to.x - from.x, to.y - from.y}, 10, 3);
    Wait(1);
    EXPECT_TRUE(IsFingerOn(GuideMarkType::WallConfirmButton));
}

TEST_F(QuickFingers, AreLedBackToAWallThatTheyCloseAtOnce) {
    using enum GuideMarkType;
    EnterLesson(1);
    const auto wall = [this] { return app.Need<Scenes>().Find<WallPlaceHolder>(); };
    for (int moment = 0; moment < 5000 && !wall(); ++moment) {
        if (!FollowTheGuide()) Frame();
    }
    ASSERT_TRUE(wall());
    Frame([](Input& input) { input.strokes = {{KeyStroke::Escape}}; });
    ASSERT_FALSE(wall());
    Wait(1);
    EXPECT_TRUE(IsFingerOn(BuildingButton));
}

TEST_F(QuickFingers, MayPayForACardBeforeTheyAreTold) {
    using enum GuideMarkType;
    EnterLesson(5);
    ASSERT_TRUE(HurryUntil([&] { return bool(Shown<GuideMovingFinger>()); }));
    for (const GuideMarkType next : {MilitaryButton, SoldierLevelUpResourceConfirm}) {
        ASSERT_TRUE(TapMark(next));
        Wait(1);
    }
    Tap("page/later");
    Wait(1);
    EXPECT_TRUE(HurryUntil([&] { return GetMatch().Read<SoldierModel>().GetSoldierGroupById(1) != nullptr; }));
}

TEST_F(QuickFingers, AreShownAgainWhereATowerBelongsThatTheyPutAway) {
    EnterLesson(6);
    ASSERT_TRUE(HurryUntil([&] { return bool(Scene().Need<BuildingPlacement>().PlaceHolder()); }));
    Wait(0.5);
    Tap("btn_square_cancle");
    Drag(Middle(), {600, 0}, 10);
    Wait(1);
    const Ref<GuideMovingFinger> finger = Shown<GuideMovingFinger>();
    ASSERT_TRUE(finger);
    const Vector3 end = finger->endTarget.GetUIPosition(Scene());
    EXPECT_LT(Distance(Vector2{end.x, end.y}, Middle()), 200) << "he does not see the place";
}

// A player who taps elsewhere is told again what to do.
struct StrayTaps : testing::Test, Pupil {};
TEST_F(StrayTaps, AreAnswered) {
    EnterLesson(1);
    const auto& guide = Scene().Get<GuideSystem>();
    ASSERT_TRUE(
        WaitFor([&] { return guide.GetTileUnlockGuideTarget() != GuideSystem::NoTile || (FollowTheGuide(), false); }));
    Wait(2);
    const Vector3 fog = Scene().Get<CameraUtil>().WorldToScreenPoint({66, 1, 105});
    for (int tap = 0; tap < 3; ++tap) {
        TapAt({fog.x, fog.y});
        EXPECT_TRUE(Shown<HintText>());
        Wait(1);
    }
    EXPECT_TRUE(Shown<GuideDialogPanel>());
    ASSERT_TRUE(TapMark(GuideMarkType::BuildingButton));
    Wait(1);
    ASSERT_TRUE(Shown<BuildingSelectPanel>());
    Scene().Need<PanelSystem>().PopPanel();
    Wait(1);
    EXPECT_TRUE(Shown<GuideDialogPanel>());

    ASSERT_TRUE(WaitFor([this] { return Shown<GuideSpotlight>() || (FollowTheGuide(), false); }));
    Wait(1);
    const RectTransform& frame = Shown<GuideSpotlight>()->squareFrame->GetRectTransform();
    const Vector2 size = frame.Size();
    TapAt({100, 300});
    Frame();
    EXPECT_GT(frame.Size().x, size.x);

    ASSERT_TRUE(WaitFor([this] { return Shown<GuideMovingFinger>() || (FollowTheGuide(), false); }));
    Wait(3);
    const auto isFog = [this](Vector2 pixel) {
        const Vector3 place = Scene().Get<CameraUtil>().GetScreenWorldPosition(pixel, 1);
        return !GetMatch().Read<MapGrid>().IsTileUnlocked(MapAlgorithms::GetTileIndexByPosition(place));
    };
    Vector2 beside = {200, 400};
    while (beside.x < 1200 && !isFog(beside)) beside.x += 20;
    TapAt(beside);
    const Ref<HintText> answer = Shown<HintText>();
    ASSERT_TRUE(answer);
    const auto isAnswer = [](const Ref<Object>& shown) { return bool(shown->Get<HintText>()); };
    EXPECT_EQ(std::ranges::count_if(answer->GetObject().Parent()->Children(), isAnswer), 1) << "from the fog alone";
}

// Not even a player who selects a building far away loses the fog that he is to tap.
TEST_F(StrayTaps, DoNotMoveAViewThatTheLessonHolds) {
    EnterLesson(1);
    const auto& guide = Scene().Get<GuideSystem>();
    ASSERT_TRUE(
        WaitFor([&] { return guide.GetTileUnlockGuideTarget() != GuideSystem::NoTile || (FollowTheGuide(), false); }));
    Wait(1);
    const auto& view = Scene().Need<CameraHolder>().GetObject();
    const Vector3 place = view.Position();
    for (int notch = 0; notch < 20; ++notch) MoveMouse(Middle(), -1);
    const TileIndex hall = GetMatch().Read<MapModel>().GetHeadquarterIndices().front();
    const Vector3 pixel = Scene().Get<CameraUtil>().WorldToScreenPoint({float(hall.x), 1, float(hall.y)});
    TapAt({pixel.x, pixel.y});
    Wait(1);
    EXPECT_TRUE(Scene().Get<BuildingSelection>().Selected());
    EXPECT_EQ(view.Position(), place);
}

struct SlowHands : testing::Test, Pupil {};
TEST_F(SlowHands, CanDragTheLand) {
    constexpr int TenSeconds = 300;  // In frames.
    EnterLesson(0);
    ASSERT_TRUE(WaitFor([this] { return Shown<GuideMovingFinger>() || (FollowTheGuide(), false); }));
    Wait(1);
    Drag(Middle(), {400, 0}, TenSeconds);
    Wait(1);
    EXPECT_FALSE(Shown<GuideMovingFinger>());
}
TEST_F(SlowHands, NeedNotTapTheFog) {
    EnterLesson(1);
    const auto& guide = Scene().Get<GuideSystem>();
    ASSERT_TRUE(
        WaitFor([&] { return guide.GetTileUnlockGuideTarget() != GuideSystem::NoTile || (FollowTheGuide(), false); }));
    EXPECT_TRUE(WaitFor([this] { return Shown<FogSearcherConfirmView>(); }));
}

// The lesson removes a building that brings too little or too much. The player can try as often as he likes.
TEST(WrongPlaces, CostNothing) {
    struct Case {
        int storyMap;
        const char* building;
        TileIndex wrongPlace;
    };
    for (const auto& [storyMap, building, wrongPlace] :
         {Case{3, "farmland_0", {66, 50}}, Case{4, "logging_camp_0", {108, 96}}}) {
        Pupil pupil;
        pupil.EnterLesson(storyMap);
        const auto& town = pupil.GetMatch().Read<BuildingModel>();
        const auto& stock = pupil.GetMatch().Read<ResourceModel>();
        const auto learnUntil = [&](const auto& condition) {
            return pupil.WaitFor([&] { return condition() || (pupil.FollowTheGuide(), false); });
        };
        ASSERT_TRUE(learnUntil([&] { return !pupil.Scene().Get<GuideSystem>().BuildingConfirmViewHints.empty(); }));
        const int wood = stock.GetResourceLeftByKey("wood");
        pupil.GetMatch().Requests().AddBuilding(*pupil.app.Need<Configurator>().Get<BuildingConfig>().Find(building),
                                                wrongPlace);
        ASSERT_TRUE(learnUntil([&] { return town.GetBuildingDaoByIndex(wrongPlace) != nullptr; }));
        EXPECT_LT(stock.GetResourceLeftByKey("wood"), wood);
        ASSERT_TRUE(learnUntil([&] { return !town.GetBuildingDaoByIndex(wrongPlace); }));
        EXPECT_EQ(stock.GetResourceLeftByKey("wood"), wood) << building;
    }
}

// The player reads each line for 100 seconds. The town must not fall before he has read the last line.
struct SlowReader : testing::Test, Pupil {};
TEST_F(SlowReader, HearsHowTheGreatTownFallsToItsEnd) {
    EnterGuideMap(0);
    const auto lesson = app.Need<Scenes>().Find<GuideLevelBase>();
    constexpr int LastStep = 14;
    int lines = 0;
    for (int moment = 0; moment < 100 && lesson->CurrentStepIndex() < LastStep; ++moment) {
        if (Shown<GuideDialogPanel>()) {
            Wait(100);
            TapAt(Middle());
            ++lines;
        }
        Wait(1);
    }
    EXPECT_EQ(lines, 5);
    const auto hasFallen = [this] { return GetMatch().Read<BuildingModel>().GetHeadquarter(LocalPlayer)->damaged; };
    EXPECT_FALSE(hasFallen());
    EXPECT_TRUE(WaitFor(hasFallen));
}

// The lesson waits while the player is in the settings.
struct InterruptedLesson : testing::Test, Pupil {
    void LookIntoTheSettings(std::string_view gear) {
        const int step = app.Need<Scenes>().Find<GuideLevelBase>()->CurrentStepIndex();
        Tap(gear);
        Wait(1);
        ASSERT_TRUE(IsThere("internal_settings_panel"));
        KeepPicture(step);
        Wait(30);
        Tap("buttons/back");
        Wait(1);
        EXPECT_EQ(app.Need<Scenes>().Find<GuideLevelBase>()->CurrentStepIndex(), step);
    }
};
TEST_F(InterruptedLesson, StillShowsATipAfterTheSettings) {
    EnterLesson(2);
    ASSERT_TRUE(WaitFor([this] { return Shown<ToolTipsView>() || (FollowTheGuide(), false); }));
    Wait(1);
    LookIntoTheSettings("guide_way_out");
    EXPECT_TRUE(Shown<ToolTipsView>());
}
TEST_F(InterruptedLesson, GoesOnAfterTheSettingsOrEndsThere) {
    EnterLesson(5);
    ASSERT_TRUE(WaitFor([this] { return bool(Shown<GuideDialogPanel>()); }));
    LookIntoTheSettings("guide_dialog_panel/way_out");
    EXPECT_TRUE(Shown<GuideDialogPanel>());
    ASSERT_TRUE(WaitFor([this] { return PointsAtSomething() || (FollowTheGuide(), false); }));
    Wait(1);
    LookIntoTheSettings("guide_way_out");
    EXPECT_TRUE(PointsAtSomething());
    for (const char* way : {"guide_way_out", "buttons/leave", "buttons/confirm"}) {
        Tap(way);
        Wait(1);
    }
    EXPECT_TRUE(WaitFor([&] { return SceneName() == MenuSceneName; }));
}

// After a defeat, the guide points at nothing more. The player can still leave.
struct LostLesson : testing::Test, Pupil {};
TEST_F(LostLesson, LeavesNothingOnTheScreen) {
    EnterLesson(5);
    ASSERT_TRUE(WaitFor([&] { return PointsAtSomething() || (FollowTheGuide(), false); }));
    EndMatch(false);
    Wait(2);
    EXPECT_FALSE(PointsAtSomething());
    for (const char* way : {"settings_btn", "buttons/leave", "buttons/confirm"}) {
        Tap(way);
        Wait(1);
    }
    EXPECT_TRUE(WaitFor([&] { return SceneName() == MenuSceneName; }));
}

// As soon as the spotlight shows a button, one tap on that button must be enough.
struct FirstTap : testing::TestWithParam<Lesson>, Pupil {
    bool IsLit(GuideMarkType type) {
        const Ref<GuideSpotlight> light = Shown<GuideSpotlight>();
        const Ref<GuideMark> mark = Scene().Get<GuideSystem>().GetGuideUIMark(type);
        if (!light || !mark || !mark->GetObject().IsActive()) return false;
        const Vector2 middle = mark->GetObject().Get<RectTransform>()->WorldRect().Center();
        return light->blackCover->hole.Contains(light->blackCover->GetRectTransform().FromScreen(middle));
    }

    // Checks that the spotlight also shows the text that a player reads before he presses this button.
    void ExpectLightOnWhatIsRead(std::string_view button) {
        constexpr std::pair<std::string_view, std::string_view> TextsByButton[] = {
            {"take", "select/intro"}, {"pay", "price/prices"}, {"start", "chosen/building"}};
        const GuideSpotLightMask& dark = *Shown<GuideSpotlight>()->blackCover;
        for (const auto& [name, text] : TextsByButton) {
            if (name != button) continue;
            const Rect read = RectOf(text);
            for (const Vector2 corner : {read.Min(), read.Max()})
                EXPECT_TRUE(dark.hole.Contains(dark.GetRectTransform().FromScreen(corner))) << text;
        }
        if (button != "start") return;
        const auto& text = Named<ScrollRect>("chosen/building/text");
        if (text.Range().y <= 0) return;
        const Vector2 middle = text.GetRectTransform().WorldRect().Center();
        MoveMouse(middle);
        MoveMouse(middle, 1);
        Frames(2);
        EXPECT_GT(text.Offset().y, 0) << "all of it can be read";
    }
};
INSTANTIATE_TEST_SUITE_P(All, FirstTap, testing::ValuesIn(Lessons),
                         [](const auto& lesson) { return lesson.param.name; });
TEST_P(FirstTap, OnWhatIsLitCounts) {
    EnterLesson(GetParam().storyMap);
    const auto lesson = app.Need<Scenes>().Find<GuideLevelBase>();
    Owner listener;
    int clicks = 0;
    Scene().Need<EventBus>().Listen<ON_CLICK_GUIDE_MARK>(listener, [&](const GuideMark&) { ++clicks; });
    constexpr int MostMoments = 2000;
    for (int moment = 0; moment < MostMoments && !Shown<GuideFinishPanel>(); ++moment) {
        zoomsIn = moment / 30 % 2 == 0;
        const Ref<GuideFinger> finger = Shown<GuideFinger>();
        const bool isLit = finger && Shown<GuideSpotlight>() && finger->followTarget->Get<GuideMark>();
        if (!isLit || Shown<GuideDialogPanel>()) {
            EXPECT_FALSE(IsLit(GuideMarkType::SoldierLevelUpResourceConfirm)) << "it would not count yet";
            if (!FollowTheGuide() && !PursueHisGoal()) Wait(0.2);
            Frame();
            continue;
        }
        Wait(0.1);
        if (!finger || !finger->followTarget) continue;
        KeepPicture(lesson->CurrentStepIndex());
        SCOPED_TRACE(finger->followTarget->name);
        const Vector2 middle = finger->followTarget->Get<RectTransform>()->WorldRect().Center();
        EXPECT_FALSE(RectTransform::Of(*finger->hand->Child("picture")).WorldRect().Contains(middle));
        ExpectLightOnWhatIsRead(finger->followTarget->name);
        const int before = clicks;
        TapAt(middle);
        Frames(2);
        EXPECT_GT(clicks, before) << "step " << lesson->CurrentStepIndex();
        Wait(0.5);
    }
    EXPECT_TRUE(Shown<GuideFinishPanel>());
}

struct FirstLesson : testing::Test, Pupil {};

TEST_F(FirstLesson, TakesACardThatIsDraggedOntoTheLandAsChosen) {
    EnterLesson(0);
    const auto lesson = app.Need<Scenes>().Find<GuideLevelBase>();
    const auto pointsAtACard = [this] {
        const Ref<GuideFinger> finger = Shown<GuideFinger>();
        return finger && finger->followTarget && finger->followTarget->Get<BuildingNeedsUnit>();
    };
    for (int moment = 0; moment < 200 && !pointsAtACard(); ++moment) {
        zoomsIn = moment / 10 % 2 == 0;
        FollowTheGuide();
        Wait(0.5);
    }
    ASSERT_TRUE(pointsAtACard());
    const int step = lesson->CurrentStepIndex();
    const Vector2 card = RectTransform::Of(*Shown<GuideFinger>()->followTarget).WorldRect().Center();
    Drag(card, Middle() - card);
    Wait(0.5);
    EXPECT_EQ(lesson->CurrentStepIndex(), step + 1);
    EXPECT_TRUE(Shown<BuildingSelectPanel>());
}

}  // namespace lessons_test
