#include "view/panels/choices/lab_level_up_panel.h"

#include "sim/building/building_model.h"
#include "sim/map/map_controller.h"
#include "sim/match/building_requests.h"
#include "sim/match/match_view.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/progress/level_up_requests.h"
#include "view/building/building_selection.h"
#include "view/building/buildings.h"
#include "view/guide/guide_system.h"

void LabLevelUpPanel::OnAwake() {
    LevelUpPanelBase::OnAwake();
    if (const LevelConfig* level = GetMatch().Read<LevelUpModel>().GetCurrentLevelConfig())
        textGainPoint->SetKey("同时将会获得：妙笔点数{0}", {std::to_string(level->gain_points)});
    GoUpgradeBtn->onClick.Listen(*this, [this] { OnUpgradeBtnClicked(); });
}

void LabLevelUpPanel::OnInit() {
    if (uiAnim) uiAnim->PlayShowAnimation();
    const int level = GetMatch().Read<BuildingModel>().Data().headquarterLevel;
    HeadquarterHints->SetActive(level <= 1 && GetScope().Get<GuideSystem>().CanUpgradeBuilding() && IsHallReady());
}

// Whether the headquarters can be upgraded, apart from the cost.
bool LabLevelUpPanel::IsHallReady() const {
    using enum BuildingUpgradeFailedReason;
    const BuildingDao* hall = GetMatch().Read<BuildingModel>().GetHeadquarter(LocalPlayer);
    if (!hall) return false;
    const auto reason = GetMatch().Requests().CheckCanBuildingUpgradeReason(hall->index);
    return reason == OK || reason == COST_NOT_ENOUGH;
}

void LabLevelUpPanel::OnUpgradeBtnClicked() {
    Close();
    const TileIndex headquarter = GetMatch().Read<MapController>().GetMapCenter();
    GetScope().Get<BuildingSelection>().Select(GetScope().Need<Buildings>().Find(headquarter));
}

bool LabLevelUpPanel::CheckCanConfirm() const { return GetMatch().Read<LevelUpModel>().IsAbleToUpgradeLevel(); }

bool LabLevelUpPanel::OnConfirmAction(int place) { return GetMatch().LevelUps().ChooseLabSelection(size_t(place)); }
