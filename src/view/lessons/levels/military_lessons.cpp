#include "view/lessons/levels/military_lessons.h"

#include "sim/units/soldiers/soldier_model.h"
#include "view/lessons/steps/building_steps.h"
#include "view/lessons/steps/camera_steps.h"
#include "view/lessons/steps/dialog_steps.h"
#include "view/lessons/steps/enemy_steps.h"
#include "view/lessons/steps/town_steps.h"

using enum GuideMarkType;
using enum TipDirection;

namespace {

constexpr TileIndex EnemyCamp = {101, 145};

void PostGroup(GuideSteps& steps, int group, TileIndex post) {
    steps.Add<GuideStepLockCameraMoving>(true);
    steps.Add<GuideStepCameraFocus>(post);
    steps.Add<GuideStepMoveSoldier>(post, group, false);
}

void PlaceTower(GuideSteps& steps, const std::string& key, TileIndex tile) {
    steps.Add<GuideStepLockCameraMoving>(true);
    steps.Add<GuideStepCameraFocus>(tile);
    steps.Add<GuideStepDragBuildDefenceTower>(key, tile);
    steps.Add<GuideStepLockCameraMoving>(false);
    steps.Add<GuideStepBuildBuilding>(key, tile, false);
    steps.Add<GuideStepClickBuildConfirmButton>(key, tile, "");
    steps.Add<GuideStepCloseBuildingPlaceholder>();
    steps.Add<GuideStepWaitForBuildFinish>(tile);
}

void Fight(GuideSteps& steps) {
    steps.Add<GuideStepShowAttackAlertView>();
    steps.Add<GuideStepWakeUpEnemy>();
    steps.Add<GuideStepWaitDefeatEnemy>();
}

}  // namespace

void GuideLevelSoldier::InitFuncOpen() {
    Stage().guide.ControlBuildingList = true;
    HideHud({&GuideHud::CrazyButton, &GuideHud::ResearchButton, &GuideHud::TimelineUI});
}

void GuideLevelSoldier::AddSteps(GuideSteps& steps) {
    steps.Add<GuideStepEnableMilitaryBtn>(true);
    steps.Add<GuideStepModifyResource>(std::vector<ResourceKeyPair>{{"population", 10}});
    steps.Add<GuideStepSpawnIdleEnemy>(EnemyCamp, 12, 50);
    Say(steps, {"guide_dialog_soldier_intro_0"});
    Say(steps, {"guide_dialog_soldier_intro_1"});

    const GuideTask trainMelee = MakeTask<GuideStepTask>(1, "训练一队近战士兵");
    steps.Add<GuideStepTaskStarted>(trainMelee);
    TakeArmyCard(steps, LevelUpAddSoldier0);
    steps.Add<GuideStepTaskFinished>(trainMelee);
    Say(steps, {"guide_dialog_soldier_intro_2"});
    const GuideTask postMelee = MakeTask<GuideStepTask>(2, "移动近战士兵");
    steps.Add<GuideStepTaskStarted>(postMelee);
    PostGroup(steps, 0, {115, 134});
    steps.Add<GuideStepLockCameraMoving>(false);
    steps.Add<GuideStepTaskFinished>(postMelee);

    const GuideTask trainRanged = MakeTask<GuideStepTask>(3, "训练一队远程士兵");
    steps.Add<GuideStepTaskStarted>(trainRanged);
    TakeArmyCard(steps, LevelUpAddSoldier2);
    steps.Add<GuideStepHideUI>(Stage().hud.MilitaryButton);
    steps.Add<GuideStepTaskFinished>(trainRanged);
    Say(steps, {"guide_dialog_soldier_intro_3"});
    const GuideTask postRanged = MakeTask<GuideStepTask>(4, "移动远程士兵");
    steps.Add<GuideStepTaskStarted>(postRanged);
    PostGroup(steps, 1, {116, 128});
    steps.Add<GuideStepTaskFinished>(postRanged);

    const GuideTask defeat = MakeTask<GuideStepTask>(5, "击败敌人");
    steps.Add<GuideStepTaskStarted>(defeat);
    steps.Add<GuideStepLockCameraMoving>(false);
    steps.Add<GuideStepShowAttackAlertView>();
    steps.Add<GuideStepWaitForSeconds>(2.5f);
    steps.Add<GuideStepWakeUpEnemy>();
    steps.Add<GuideStepWaitDefeatEnemy>();
    steps.Add<GuideStepTaskFinished>(defeat);
}

void GuideLevelDefenseTower::InitFuncOpen() {
    Stage().guide.ControlBuildingList = true;
    HideHud({&GuideHud::BuildButton, &GuideHud::CrazyButton, &GuideHud::ResearchButton, &GuideHud::TimelineUI});
}

void GuideLevelDefenseTower::AddSteps(GuideSteps& steps) {
    steps.Add<GuideStepEnableMilitaryBtn>(true);
    steps.Add<GuideStepSpawnIdleEnemy>(EnemyCamp, 12, 50);
    Say(steps, {"guide_dialog_defense_tower_0"});
    Say(steps, {"guide_dialog_defense_tower_1"});

    const GuideTask build = MakeTask<GuideStepTask>(1, "建造1个防御塔");
    steps.Add<GuideStepTaskStarted>(build);
    TakeArmyCard(steps, LevelUpAddSoldier1);
    steps.Add<GuideStepHideUI>(Stage().hud.MilitaryButton);
    Say(steps, {"guide_dialog_defense_tower_2"});
    PlaceTower(steps, "trebuchet_0", {114, 127});
    steps.Add<GuideStepTaskFinished>(build);

    const GuideTask defeat = MakeTask<GuideStepTask>(2, "击败敌人");
    steps.Add<GuideStepTaskStarted>(defeat);
    Fight(steps);
    steps.Add<GuideStepTaskFinished>(defeat);
}

void GuideLevelTrap::InitFuncOpen() {
    Stage().guide.ControlBuildingList = true;
    HideHud({&GuideHud::BuildButton, &GuideHud::CrazyButton, &GuideHud::ResearchButton, &GuideHud::TimelineUI});
}

void GuideLevelTrap::AddSteps(GuideSteps& steps) {
    steps.Add<GuideStepEnableMilitaryBtn>(true);
    steps.Add<GuideStepSpawnIdleEnemy>(EnemyCamp, 15, 50);
    Say(steps, {"guide_dialog_trap_0"});
    Say(steps, {"guide_dialog_trap_1"});

    const GuideTask take = MakeTask<GuideStepTask>(1, "建造1个陷阱");
    steps.Add<GuideStepTaskStarted>(take);
    TakeArmyCard(steps, LevelUpAddSoldier1);
    steps.Add<GuideStepHideUI>(Stage().hud.MilitaryButton);
    steps.Add<GuideStepTaskFinished>(take);

    const GuideTask defeat = MakeTask<GuideStepTask>(2, "击败敌人");
    steps.Add<GuideStepTaskStarted>(defeat);
    Say(steps, {"guide_dialog_trap_2"});
    PlaceTower(steps, "caltrop_0", {113, 133});
    Fight(steps);
    steps.Add<GuideStepTaskFinished>(defeat);
}

void GuideLevelProductionLine::InitFuncOpen() {
    HideHud({&GuideHud::CrazyButton, &GuideHud::ResearchButton, &GuideHud::MiniMap, &GuideHud::TimelineUI});
    Stage().guide.CanAddFreeBuilding = true;
}

void GuideLevelProductionLine::AddSteps(GuideSteps& steps) {
    const TileIndex office = {121, 112};
    Say(steps, {"guide_dialog_production_line_0"});
    Say(steps, {"guide_dialog_production_line_1"});
    steps.Add<GuideStepEnableMilitaryBtn>(true);
    steps.Add<GuideStepFingerClickMilitaryButton>(TargetNullAction::NullBreak);
    Click(steps, SoldierLevelUpResourceConfirm).SetForceFinished([this] { return HasPaidForArmyCard(); });
    steps.Add<GuideStepWaitForArmyCard>(LevelUpAddSoldier0);
    Tip(steps, LevelUpAddSoldier0, "guide_dialog_production_line_2", Left);
    steps.Add<GuideStepClosePanel>();
    Say(steps, {"guide_dialog_production_line_3"});

    const GuideTask build = MakeTask<GuideStepTask>(1, "建造一条产业链");
    steps.Add<GuideStepTaskStarted>(build);
    steps.Add<GuideStepAddBuildingCount>("yamen_0");
    // The office first appears in the middle of the view. The hall must not be there.
    steps.Add<GuideStepCameraFocus>(TileIndex{116, 111});
    ChooseBuilding(steps, BuildingCategoryBusiness, BuildingTabYamen);
    PlaceBuilding(steps, "yamen_0", office);
    steps.Add<GuideStepWaitForBuildFinish>(office);
    steps.Add<GuideStepTaskFinished>(build);

    const GuideTask promote = MakeTask<GuideStepTask>(2, "将一队士兵登顶");
    steps.Add<GuideStepTaskStarted>(promote);
    Say(steps, {"guide_dialog_production_line_4"});
    steps.Add<GuideStepCameraFocus>(TileIndex{110, 110});
    // The steps end early if a quick player has already promoted the group.
    const auto isPromoted = [&army = Stage().match.Read<SoldierModel>()] {
        const SoldierGroupDao* group = army.GetSoldierGroupById(0);
        return group && group->IsMaxLevel();
    };
    steps.Add<GuideStepFingerClickMilitaryButton>(TargetNullAction::NullBreak).SetForceFinished(isPromoted);
    steps.Add<GuideStepWaitForArmyCard>(LevelUpAddSoldier0).SetForceFinished(isPromoted);
    Click(steps, LevelUpAddSoldier0).SetForceFinished(isPromoted);
    Click(steps, SoldierLevelUpConfirmButton).SetForceFinished(isPromoted);
    steps.Add<GuideStepTaskFinished>(promote);
}
