#include <gmock/gmock.h>

#include "engine/ui/ui_fixture.h"
#include "view/guide/guide_events.h"
#include "view/guide/guide_system.h"
#include "view/scenes/view_start.h"

namespace guide_marks_test {

using enum GuideMarkType;

struct GuideMarks : UiFixture {
    GuideMarks() : UiFixture(StartView) {}

    Scope& scene = canvas->GetScope();
    GuideSystem& guide = scene.Get<GuideSystem>();
    Owner listener;
};

TEST_F(GuideMarks, LeadALessonToTheYoungestElementOfAKind) {
    Object& first = Make(R"({"base": "kit_button", "GuideMark": {"markType": "building_repair_confirm_button"}})");
    Object& second = Make(R"({"base": "kit_button", "GuideMark": {"markType": "building_repair_confirm_button"}})");
    Frame();
    EXPECT_EQ(&guide.GetGuideUIMark(BuildingRepairConfirmButton)->GetObject(), &second);
    second.DestroyNow();
    EXPECT_EQ(&guide.GetGuideUIMark(StartGameBtn)->GetObject(), &first);
    EXPECT_FALSE(guide.GetGuideUIMark(MiniMap));
}

TEST_F(GuideMarks, ComeByKeyWhileSomebodyIsTaught) {
    Object& tabs = Make(R"({"base": "kit_button"})");
    GuideMarkUtil::AddGuideMarkByKey(tabs, "all");
    EXPECT_TRUE(tabs.GetAll<GuideMark>().empty());
    guide.isWorking = true;
    GuideMarkUtil::AddGuideMarkByKey(tabs, "all");
    GuideMarkUtil::AddGuideMarkByKey(tabs, "no_such_key");
    EXPECT_EQ(tabs.GetAll<GuideMark>().size(), 4u);
}

TEST_F(GuideMarks, TellOfTheirButton) {
    Object& button = Make(R"({"base": "kit_button", "GuideMark": {"markType": 51, "ListenIntractableChange": true}})");
    std::vector<std::string> told;
    scene.Need<EventBus>().Listen<ON_CLICK_GUIDE_MARK>(listener, [&](const GuideMark&) { told.push_back("click"); });
    scene.Need<EventBus>().Listen<ON_GUIDE_MARK_INTERACT_CHANGE>(
        listener, [&](const GuideMark& mark) { told.push_back(mark.IsInteractable() ? "on" : "off"); });
    Frame();
    button.Get<Button>()->onClick.Raise();
    button.Get<Button>()->interactable = false;
    for (int frame = 0; frame < 40; ++frame) Frame();
    EXPECT_THAT(told, testing::ElementsAre("click", "off"));
}

TEST_F(GuideMarks, GatesAreOpenOutsideALesson) {
    guide.ControlBuildingList = true;
    EXPECT_TRUE(guide.CanBuild("house_0") && guide.CanUnlockTile() && guide.EnableConfirmBhp());
    guide.isWorking = true;
    EXPECT_FALSE(guide.CanBuild("house_0") || guide.CanUnlockTile());
    guide.BuildingKeyList = {"house_0"};
    guide.CanConfirmBph = false;
    EXPECT_TRUE(guide.CanBuild("house_0"));
    guide.EnableUpdate = false;  // Ends the lesson, but the guide can still lock the confirm button.
    EXPECT_TRUE(guide.CanUnlockTile());
    EXPECT_FALSE(guide.EnableConfirmBhp());
}

}  // namespace guide_marks_test
