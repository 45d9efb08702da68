#include "view/lessons/levels/economy_lessons.h"

#include "view/lessons/steps/camera_steps.h"
#include "view/lessons/steps/dialog_steps.h"

using enum GuideMarkType;
using enum TipDirection;

namespace {

BuildingSnapshot TakeSnapshot(const GuideStage& stage) {
    const auto town = std::make_shared<std::unordered_set<TileIndex>>();
    GuideStepCopyBuildingDic::Copy(stage, *town);
    return town;
}

}  // namespace

void GuideLevelInk::InitFuncOpen() {
    Stage().guide.ControlBuildingList = true;
    Stage().guide.EnableAutoFindNextBuildingPlace = false;
    HideHud({&GuideHud::MiniMap, &GuideHud::ResearchButton, &GuideHud::MilitaryButton, &GuideHud::TimelineUI});
}

void GuideLevelInk::AddSteps(GuideSteps& steps) {
    const TileIndex house = {105, 113};
    Say(steps, {"guide_dialog_ink_intro_0"});
    Tip(steps, ResourceProductionInk, "guide_dialog_ink_intro_1", BottomRight);
    Say(steps, {"guide_dialog_ink_intro_2"});
    steps.Add<GuideStepControlBuildingList>(std::set<std::string>{"house_0"});

    const GuideTask buildHouse = MakeTask<GuideStepTask>(1, "建造1个民宅");
    steps.Add<GuideStepTaskStarted>(buildHouse);
    // The cottage first appears in the middle of the view. The hall must not be there.
    steps.Add<GuideStepCameraFocus>(TileIndex{100, 114});
    ChooseBuilding(steps, BuildingCategoryPopulation, BuildingTabHouse);
    PlaceBuilding(steps, "house_0", house);
    steps.Add<GuideStepCloseBuildingPlaceholder>();
    steps.Add<GuideStepTaskFinished>(buildHouse);
    steps.Add<GuideStepWaitForBuildFinish>(house);
    Tip(steps, ResourceProductionInk, "guide_dialog_ink_intro_3", BottomRight);

    const GuideTask train = MakeTask<GuideStepTask>(2, "训练士兵");
    steps.Add<GuideStepTaskStarted>(train);
    Say(steps, {"guide_dialog_ink_intro_4"});
    steps.Add<GuideStepShowUI>(Stage().hud.MilitaryButton);
    steps.Add<GuideStepEnableMilitaryBtn>(true);
    TakeArmyCard(steps, LevelUpAddSoldier0);
    steps.Add<GuideStepEnableMilitaryBtn>(false);
    steps.Add<GuideStepTaskFinished>(train);
    steps.Add<GuideStepWaitForBuildFinish>(house);
    Tip(steps, ResourceProductionInk, "guide_dialog_ink_intro_5", BottomRight);
}

void YieldLesson::OpenYieldLesson() {
    GuideSystem& guide = Stage().guide;
    guide.ControlBuildingList = true;
    guide.ControlBuildingPosition = false;
    guide.EnableAutoFindNextBuildingPlace = false;
    guide.AutoCloseBphAfterConfirm = true;
}

void YieldLesson::ShowYieldAt(GuideSteps& steps, const std::string& key, TileIndex tile, GuideMarkType mark,
                              std::string tip, TipDirection side) {
    steps.Add<GuideStepBuildBuilding>(key, tile, false);
    steps.Add<GuideStepLockCamera>(true);
    Tip(steps, mark, std::move(tip), side);
    steps.Add<GuideStepLockCamera>(false);
}

void YieldLesson::EndShowing(GuideSteps& steps) {
    steps.Add<GuideStepSetBphConfirmInteractable>(false, true);
    steps.Add<GuideStepCloseBuildingPlaceholder>();
    steps.Add<GuideStepSetBphConfirmInteractable>(true, true);
}

void GuideLevelFarmland::InitFuncOpen() {
    OpenYieldLesson();
    HideHud({&GuideHud::MilitaryButton, &GuideHud::TimelineUI});
}

void GuideLevelFarmland::AddSteps(GuideSteps& steps) {
    const BuildingSnapshot town = TakeSnapshot(Stage());
    Say(steps, {"guide_dialog_farmland_intro_0"});
    Say(steps, {"guide_dialog_farmland_intro_1"});
    Say(steps, {"guide_dialog_farmland_intro_2"});
    steps.Add<GuideStepControlBuildingList>(std::set<std::string>{"farmland_0"});
    BeginShowing(steps);
    ChooseBuilding(steps, BuildingCategoryFood, BuildingTabFarm);
    ShowYieldAt(steps, "farmland_0", {61, 52}, BuildingPlaceHolderResourceFood, "guide_dialog_farmland_intro_3");
    ShowYieldAt(steps, "farmland_0", {66, 50}, BuildingPlaceHolderResourceFood, "guide_dialog_farmland_intro_4");
    EndShowing(steps);

    const std::string poor = "建造一个食物收益为5的农田", rich = "建造一个食物收益为15的农田";
    AddExercise(steps, MakeTask<GuideStepTask>(0, poor), poor, "guide_dialog_farmland_intro_5", town, 1, 5);
    steps.Add<GuideStepCopyBuildingDic>(town);
    AddExercise(steps, MakeTask<GuideStepTask>(1, rich), rich, "guide_dialog_farmland_intro_6", town, 2, 20);
}

void GuideLevelFarmland::AddExercise(GuideSteps& steps, const GuideTask& task, const std::string& goal,
                                     std::string words, const BuildingSnapshot& town, int farms, int food) {
    using enum BuildingTypeType;
    steps.Add<GuideStepTaskStarted>(task);
    steps.Add<GuideStepShowBuildingConfirmViewHints>(goal);
    steps.Add<GuideStepClosePanel>();  // Closes the list of buildings if the player has already opened it again.
    Say(steps, {std::move(words)});
    steps.Add<GuideStepFingerClickButtonForceBreakWhenBackEnter>(BuildingButton, TargetNullAction::NullBreak);
    steps.Add<GuideStepFingerClickBuildingCategory>(BuildingCategoryFood, BuildingTabFarm);
    Click(steps, BuildingTabFarm);
    steps.Add<GuideStepWaitForBuildingListAndResourceList>(
        std::map<BuildingTypeType, int>{{HEADQUARTER, 1}, {FARM, farms}}, town,
        std::vector<ResourceKeyPair>{{"food", food}});
    steps.Add<GuideStepHideBuildingConfirmViewHints>();
    steps.Add<GuideStepTaskFinished>(task);
}

void GuideLevelLoggingCamp::InitFuncOpen() {
    OpenYieldLesson();
    HideHud({&GuideHud::MilitaryButton, &GuideHud::ResearchButton, &GuideHud::MiniMap, &GuideHud::TimelineUI});
}

void GuideLevelLoggingCamp::AddSteps(GuideSteps& steps) {
    using enum BuildingTypeType;
    const std::string camp = "logging_camp_0", goal = "建造一个产能为7的伐木场";
    Say(steps, {"guide_dialog_logging_camp_intro_0"});
    Say(steps, {"guide_dialog_logging_camp_intro_1"});
    Say(steps, {"guide_dialog_logging_camp_intro_2"});
    steps.Add<GuideStepControlBuildingList>(std::set{camp});
    BeginShowing(steps);
    ChooseBuilding(steps, BuildingCategoryResource, BuildingTabLog);
    ShowYieldAt(steps, camp, {108, 96}, BuildingPlaceHolderResourceWood, "guide_dialog_logging_camp_intro_3");
    ShowYieldAt(steps, camp, {103, 101}, BuildingPlaceHolderResourceWood, "guide_dialog_logging_camp_intro_4");
    Say(steps, {"guide_dialog_logging_camp_intro_5"});
    // The tip is about three houses, and points at one of them.
    ShowYieldAt(steps, camp, {118, 97}, BuildingHeadInkDecrease, "guide_dialog_logging_camp_intro_6", UpperRight);
    EndShowing(steps);
    Say(steps, {"guide_dialog_logging_camp_intro_7"});

    const GuideTask build = MakeTask<GuideStepTask>(0, goal);
    steps.Add<GuideStepTaskStarted>(build);
    steps.Add<GuideStepShowBuildingConfirmViewHints>(goal);
    Click(steps, BuildingButton);
    steps.Add<GuideStepModifyResource>(std::vector<ResourceKeyPair>{{"ink", 150}});
    steps.Add<GuideStepFingerClickBuildingCategory>(BuildingCategoryResource, BuildingTabLog);
    Click(steps, BuildingTabLog);
    steps.Add<GuideStepFingerClickBuildBuilding>("");
    steps.Add<GuideStepWaitForBuildingListAndResourceList>(
        std::map<BuildingTypeType, int>{{HEADQUARTER, 1}, {FARM, 4}, {LIVING, 4}, {WOOD, 1}}, TakeSnapshot(Stage()),
        std::vector<ResourceKeyPair>{{"wood", 7}});
    steps.Add<GuideStepHideBuildingConfirmViewHints>();
    steps.Add<GuideStepTaskFinished>(build);
}
