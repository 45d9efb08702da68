#include "view/lessons/levels/first_lessons.h"

#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/guide_progress.h"
#include "online/player/match_player.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/lessons/steps/building_steps.h"
#include "view/lessons/steps/camera_steps.h"
#include "view/lessons/steps/dialog_steps.h"
#include "view/lessons/steps/enemy_steps.h"
#include "view/lessons/steps/town_steps.h"

using enum GuideMarkType;
using enum TipDirection;

namespace {

// Shows a dialog during a fight. Pauses the match if the player reads for long.
class SpeakOverFight : public GuideStepShowGuideDialog {
public:
    using GuideStepShowGuideDialog::GuideStepShowGuideDialog;

private:
    void OnEnter() override {
        constexpr float LongestFight = 8;
        GuideStepShowGuideDialog::OnEnter();
        AfterRealSeconds(LongestFight, [this] { Stage().match.SetTimeHeld(this, true); });
    }
    void OnBreak() override { Stage().match.SetTimeHeld(this, false); }
};

// Runs the match fast until it is over, because the player can only watch.
class WatchTheFall : public GuideStepBase {
    void OnEnter() override {
        constexpr int Fast = 3;
        Stage().match.SetTimeScale(Fast);
    }
};

}  // namespace

void GuideLevelIntro::InitFuncOpen() {
    Stage().guide.ControlBuildingList = true;
    Stage().portrait = "guide_portrait_worried";
}

void GuideLevelIntro::AddSteps(GuideSteps& steps) {
    const auto speak = [&steps](std::vector<std::string> keys) { steps.Add<SpeakOverFight>(std::move(keys)); };
    steps.Add<GuideStepHideAllUI>();
    steps.Add<GuideStepSpawnManyEnemy>(
        std::vector<std::pair<TileIndex, TileIndex>>{
            {{122, 98}, {137, 76}}, {{104, 139}, {89, 118}}, {{141, 115}, {155, 144}}},
        std::vector{13, 14}, std::vector{600, 200});
    speak({"guide_dialog_level_intro_0", "guide_dialog_level_intro_1"});
    steps.Add<GuideStepChangeCameraToMaxDistance>();
    steps.Add<GuideStepWaitForSeconds>(1.5f);
    steps.Add<GuideStepCameraFocus>(TileIndex{130, 98});
    speak({"guide_dialog_level_intro_2"});
    steps.Add<GuideStepCameraFocus>(TileIndex{141, 121});
    speak({"guide_dialog_level_intro_3"});
    steps.Add<GuideStepCameraFocus>(TileIndex{113, 128});
    speak({"guide_dialog_level_intro_4"});
    steps.Add<GuideStepCameraFocus>(Stage().CenterTile());
    steps.Add<GuideStepLockCameraMoving>(true);
    steps.Add<GuideStepGameEndCameraControl>();
    steps.Add<WatchTheFall>();
}

void GuideLevelIntro::OnFinishGuide() { Stage().events.Dispatch<ON_INTRO_FINISHED>(); }

void GuideLevelIntro::OnGuideFailed() {
    constexpr float Silence = 1.5f;
    if (CurrentStepIndex() < Steps().Count() - 1) {  // The town fell before the view had moved to it.
        _lastView.Add<GuideStepLockCameraMoving>(true).OnStepEnter(Stage());
        _lastView.Add<GuideStepGameEndCameraControl>().OnStepEnter(Stage());
        _lastView.Add<GuideStepHideAllUI>().OnStepEnter(Stage());
    }
    Stage().match.LockPause();
    Stage().tweens.After(*this, Silence, [this] { OnFinishGuide(); }).Unscaled();
}

void GuideLevel1::InitFuncOpen() {
    Stage().guide.ControlBuildingList = true;
    Stage().guide.EnableAutoFindNextBuildingPlace = false;
    HideHud({&GuideHud::BuildButton, &GuideHud::ResourceUI, &GuideHud::CrazyButton, &GuideHud::SoldierOperationUI,
             &GuideHud::MilitaryButton, &GuideHud::ResearchButton, &GuideHud::MiniMap, &GuideHud::TimelineUI});
}

void GuideLevel1::AddSteps(GuideSteps& steps) {
    const GuideHud& hud = Stage().hud;
    const TileIndex center = Stage().CenterTile();
    const TileIndex farm = {69, 84}, camp = {86, 68}, houses[] = {{71, 79}, {71, 76}, {71, 73}};

    if (GuideProgress(GetScope()) != GuideDone) steps.Add<GuideStepShowOperationSelectionPanel>();
    steps.Add<GuideStepCameraFocus>(center + TileIndex{-4, 4});
    steps.Add<GuideStepSetButtonInteractable>(hud.PauseTimeButton, false);
    steps.Add<GuideStepSetButtonInteractable>(hud.ScaleTimeButton, false);
    steps.Add<GuideStepEnableBuildingRepair>(false);
    Say(steps, {"guide_dialog_intro_0", "guide_dialog_intro_1"});

    const GuideTask moveView = MakeTask<GuideStepTask>(0, "移动相机");
    steps.Add<GuideStepTaskStarted>(moveView);
    steps.Add<GuideStepMoveCamera>(center, "guide_dialog_camera_0");
    steps.Add<GuideStepCameraFocusIfFaraway>(center, 18.0f);
    steps.Add<GuideStepTaskFinished>(moveView);
    const GuideTask zoomIn = MakeTask<GuideStepTask>(1, "缩小视角");
    steps.Add<GuideStepTaskStarted>(zoomIn);
    steps.Add<GuideStepCameraZoomIn>("guide_dialog_camera_2");
    steps.Add<GuideStepTaskFinished>(zoomIn);
    const GuideTask zoomOut = MakeTask<GuideStepTask>(2, "放大视角");
    steps.Add<GuideStepTaskStarted>(zoomOut);
    steps.Add<GuideStepCameraZoomOut>("guide_dialog_camera_3");
    steps.Add<GuideStepTaskFinished>(zoomOut);

    const GuideTask repair = MakeTask<GuideStepTask>(3, "维修大本营");
    steps.Add<GuideStepTaskStarted>(repair);
    steps.Add<GuideStepCameraFocus>(center);
    Say(steps, {"guide_dialog_camera_4"});
    steps.Add<GuideStepHideBuildingOperationView>();
    steps.Add<GuideStepAutoRepairBuilding>(center);
    steps.Add<GuideStepShowUI>(hud.ResourceUI);
    steps.Add<GuideStepWaitForSeconds>(2.5f);
    steps.Add<GuideStepTaskFinished>(repair);

    const GuideTask buildFarm = MakeTask<GuideStepTaskBuildBuilding>(4, "farmland_0", 1);
    steps.Add<GuideStepTaskStarted>(buildFarm);
    Tip(steps, ResourceIconFood, "guide_dialog_farm_0", BottomRight);
    steps.Add<GuideStepControlBuildingList>(std::set<std::string>{"farmland_0"});
    // The farm first appears in the middle of the view, so the view moves close to the farm's place.
    steps.Add<GuideStepCameraFocus>(TileIndex{73, 84});
    steps.Add<GuideStepShowUI>(hud.BuildButton);
    steps.Add<GuideStepFingerClickButtonWithTooltip>(BuildingButton, "guide_dialog_farm_1", Null);
    steps.Add<GuideStepFingerClickBuildingCategory>(BuildingCategoryFood, BuildingTabFarm);
    steps.Add<GuideStepFingerClickButtonWithTooltip>(BuildingTabFarm, "guide_dialog_farm_2", UpperRight);
    steps.Add<GuideStepFingerClickBuildBuilding>("guide_dialog_farm_3");
    steps.Add<GuideStepPlayVocal>("dub_guide_first_build");
    steps.Add<GuideStepBuildBuilding>("farmland_0", farm, false);
    steps.Add<GuideStepShowBuildingHeadTips>("guide_dialog_farm_4", "farmland_0", farm);
    steps.Add<GuideStepClickBuildConfirmButton>("farmland_0", farm, "guide_dialog_farm_5");
    steps.Add<GuideStepControlBuildingList>(std::set<std::string>{"house_0"});
    steps.Add<GuideStepCameraFocus>(houses[0]);
    steps.Add<GuideStepWaitForBuildFinish>(farm);
    steps.Add<GuideStepTaskFinished>(buildFarm);

    const GuideTask buildHouses = MakeTask<GuideStepTaskBuildBuilding>(5, "house_0", 3);
    steps.Add<GuideStepTaskStarted>(buildHouses);
    Say(steps, {"guide_dialog_house_0"});
    ChooseBuilding(steps, BuildingCategoryPopulation, BuildingTabHouse);
    PlaceBuilding(steps, "house_0", houses[0]);
    for (const TileIndex house : {houses[1], houses[2]}) {
        steps.Add<GuideStepMoveBuildingPlaceHolderToIfDragMode>(house);
        steps.Add<GuideStepBuildBuilding>("house_0", house, true);
        steps.Add<GuideStepClickBuildConfirmButton>("house_0", house, "");
    }
    steps.Add<GuideStepControlBuildingList>(std::set<std::string>{"logging_camp_0"});
    Say(steps, {"guide_dialog_house_1"});
    steps.Add<GuideStepWaitForBuildFinish>(houses[2]);
    Tip(steps, ResourceIconInk, "guide_dialog_resource_ink", BottomRight);
    steps.Add<GuideStepTaskFinished>(buildHouses);

    const GuideTask buildCamp = MakeTask<GuideStepTaskBuildBuilding>(6, "logging_camp_0", 1);
    steps.Add<GuideStepTaskStarted>(buildCamp);
    // Makes the next building take longer, so that the player can try the speed buttons.
    steps.Add<GuideStepSetBuildingDurationRate>().BuildingDurationRate = 3;
    steps.Add<GuideStepCameraFocus>(camp);
    Say(steps, {"guide_dialog_log_0"});
    ChooseBuilding(steps, BuildingCategoryResource, BuildingTabLog);
    PlaceBuilding(steps, "logging_camp_0", camp);
    steps.Add<GuideStepHideUI>(hud.BuildButton);
    steps.Add<GuideStepTaskFinished>(buildCamp);

    const GuideTask steerTime = MakeTask<GuideStepTask>(7, "控制时间流动");
    steps.Add<GuideStepTaskStarted>(steerTime);
    steps.Add<GuideStepSetButtonInteractable>(hud.PauseTimeButton, true);
    steps.Add<GuideStepControlTime>(0.1f, "guide_dialog_time_0", TimePauseButton);
    steps.Add<GuideStepControlTime>(1.0f, "guide_dialog_time_1", TimePauseButton);
    steps.Add<GuideStepSetButtonInteractable>(hud.PauseTimeButton, false);
    steps.Add<GuideStepSetButtonInteractable>(hud.ScaleTimeButton, true);
    steps.Add<GuideStepControlTime>(3.0f, "guide_dialog_time_2", TimeScaleControlButton);
    steps.Add<GuideStepSetButtonInteractable>(hud.ScaleTimeButton, false);
    steps.Add<GuideStepWaitForBuildFinish>(camp);
    steps.Add<GuideStepSetButtonInteractable>(hud.ScaleTimeButton, true);
    steps.Add<GuideStepControlTime>(1.0f, "guide_dialog_time_3", TimeScaleControlButton);
    steps.Add<GuideStepTaskFinished>(steerTime);
}

void GuideLevel1::OnFinishGuide() {
    SetGuideProgress(GetScope(), 2);
    Finish("guide_dialog_level_1_finish", 2);
}

void GuideLevel2::InitFuncOpen() {
    Stage().guide.ControlBuildingList = true;
    HideHud({&GuideHud::SoldierOperationUI, &GuideHud::CrazyButton, &GuideHud::MilitaryButton,
             &GuideHud::ResearchButton, &GuideHud::TimelineUI});
}

void GuideLevel2::AddSteps(GuideSteps& steps) {
    const GuideHud& hud = Stage().hud;
    const TileIndex fog = {73, 105}, pass = {73, 107}, post = {72, 100};
    const std::vector<TileIndex> wall = {{75, 103}, {74, 103}, {73, 103}, {72, 103}, {71, 103}, {70, 103}};

    steps.Add<GuideStepSpawnIdleEnemy>(TileIndex{55, 114}, 12, 200);
    steps.Add<GuideStepCameraFocus>(TileIndex{63, 116});
    Say(steps, {"guide_dialog_level_2_intro_0"});
    steps.Add<GuideStepCameraFocus>(fog);
    Say(steps, {"guide_dialog_level_2_intro_1"});
    steps.Add<GuideStepShowEnemyAttackHint>(fog);

    const GuideTask explore = MakeTask<GuideStepTask>(0, "探索新的地块");
    steps.Add<GuideStepTaskStarted>(explore);
    steps.Add<GuideStepLockCameraMoving>(true);  // The player could get lost in the fog.
    steps.Add<GuideStepCameraFocus>(fog);
    steps.Add<GuideStepUnlockTile>(fog, "guide_dialog_level_2_intro_4");
    Click(steps, FogSearchConfirmButton);
    steps.Add<GuideStepLockCameraMoving>(false);
    steps.Add<GuideStepWaitForSeconds>(2.5f);
    steps.Add<GuideStepTaskFinished>(explore);
    steps.Add<GuideStepShowEnemyAttackHint>(TileIndex{70, 110});

    const GuideTask buildWall = MakeTask<GuideStepTask>(1, "建造木墙");
    steps.Add<GuideStepTaskStarted>(buildWall);
    steps.Add<GuideStepShowUI>(hud.ResearchButton);
    steps.Add<GuideStepEnableResearchBtn>(true);
    Say(steps, {"guide_dialog_lab_level_up_0"});
    steps.Add<GuideStepForceClickResearchButton>("guide_dialog_lab_level_up_1", Null);
    steps.Add<GuideStepForceClickWithToolTips>(LabSelectTabWall, "guide_dialog_lab_level_up_2", Null);
    steps.Add<GuideStepForceClickWithToolTips>(LabLevelUpConfirmButton, "guide_dialog_lab_level_up_3", UpperLeft);
    steps.Add<GuideStepHideUI>(hud.ResearchButton);
    steps.Add<GuideStepCameraFocus>(wall.back());
    steps.Add<GuideStepControlBuildingList>(std::set<std::string>{"wall_0"});
    Say(steps, {"guide_dialog_wall_0"});
    ChooseBuilding(steps, BuildingCategoryBattle, BuildingTabWall);
    steps.Add<GuideStepBuildBuilding>("wall_0", wall.front(), false);
    steps.Add<GuideStepClickBuildConfirmButton>("wall_0", wall.front(), "guide_dialog_wall_1");
    const auto hasWall = [this, end = wall.back()] { return Stage().Stands("wall_0", end); };
    steps.Add<GuideStepBuildWall>(wall, WallOperationArrowLeft, "guide_dialog_wall_2").SetForceFinished(hasWall);
    steps.Add<GuideStepConfirmBuildWall>(wall, "guide_dialog_wall_3").SetForceFinished(hasWall);
    steps.Add<GuideStepWaitForBuildFinish>(wall.back());
    steps.Add<GuideStepTaskFinished>(buildWall);
    steps.Add<GuideStepHideUI>(hud.BuildButton);

    const GuideTask getGroup = MakeTask<GuideStepTask>(2, "获得一个部队");
    steps.Add<GuideStepTaskStarted>(getGroup);
    steps.Add<GuideStepControlBuildingList>(std::set<std::string>());
    steps.Add<GuideStepShowUI>(hud.MilitaryButton);
    steps.Add<GuideStepEnableMilitaryBtn>(true);
    Say(steps, {"guide_dialog_soldier_level_up_0", "guide_dialog_soldier_level_up_1"});
    // A step with this condition ends early if the player already has the group.
    const auto hasGroup = [this] { return Stage().match.Read<SoldierModel>().GetSoldierGroupById(0) != nullptr; };
    steps.Add<GuideStepForceClickMilitaryButton>("guide_dialog_soldier_level_up_2", Null).SetForceFinished(hasGroup);
    Tip(steps, SoldierLevelUpResource, "guide_dialog_soldier_level_up_cost", Bottom);
    steps
        .Add<GuideStepForceClickWithToolTips>(SoldierLevelUpResourceConfirm,
                                              "guide_dialog_soldier_level_up_cost_confirm", BottomLeft)
        .SetForceFinished([this, hasGroup] { return hasGroup() || HasPaidForArmyCard(); });
    steps.Add<GuideStepWaitForArmyCard>(LevelUpAddSoldier2).SetForceFinished(hasGroup);
    steps.Add<GuideStepForceClickWithToolTips>(LevelUpAddSoldier2, "guide_dialog_soldier_level_up_3", Null)
        .SetForceFinished(hasGroup);
    steps
        .Add<GuideStepForceClickWithToolTips>(SoldierLevelUpConfirmButton, "guide_dialog_soldier_level_up_4", UpperLeft)
        .SetForceFinished(hasGroup);
    steps.Add<GuideStepEnableMilitaryBtn>(false);
    steps.Add<GuideStepTaskFinished>(getGroup);

    const GuideTask moveGroup = MakeTask<GuideStepTask>(3, "移动部队到木墙周围");
    steps.Add<GuideStepTaskStarted>(moveGroup);
    steps.Add<GuideStepWaitForSeconds>(0.5f);
    steps.Add<GuideStepCameraFocus>(Stage().CenterTile());
    Say(steps, {"guide_dialog_camp_0"});
    steps.Add<GuideStepShowUI>(hud.SoldierOperationUI);
    steps.Add<GuideStepLockCameraMoving>(true);
    steps.Add<GuideStepCameraFocus>(post);
    Tip(steps, SoldierMoveButton, "guide_dialog_camp_2", UpperLeft);
    steps.Add<GuideStepMoveSoldier>(post, 0, false);
    steps.Add<GuideStepLockCameraMoving>(false);
    steps.Add<GuideStepTaskFinished>(moveGroup);

    const GuideTask defeat = MakeTask<GuideStepTaskDefeatEnemy>(4);
    steps.Add<GuideStepTaskStarted>(defeat);
    Say(steps, {"guide_dialog_enemy_0"});
    steps.Add<GuideStepHideEnemyAttackHint>();
    steps.Add<GuideStepCameraFocus>(pass);
    steps.Add<GuideStepWakeUpEnemy>();
    steps.Add<GuideStepShowAttackAlertView>();
    steps.Add<GuideStepWaitForSeconds>(2.5f);
    steps.Add<GuideStepWaitDefeatEnemy>();
    steps.Add<GuideStepTaskFinished>(defeat);
    Say(steps, {"guide_dialog_level_2_clear_enemy"});
}

void GuideLevel2::OnFinishGuide() {
    if (GuideProgress(GetScope()) != GuideDone)
        PlayerScope(GetScope())
            .Need<UserRemoteDataUtils>()
            .SetInt(UserRemoteDataUtils::Key::LAST_SELECTED_STORY_MAP_ID, 2);
    SetGuideProgress(GetScope(), GuideDone);
    Finish("guide_dialog_level_2_finish");
}
