#include "view/panels/choices/lab_level_up_panel.h"

#include <fmt/format.h>

#include "sim/building/building_model.h"
#include "sim/map/map_controller.h"
#include "sim/match/match_view.h"
#include "sim/units/progress/lab_controller.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/progress/level_up_requests.h"
#include "view/building/building_selection.h"
#include "view/building/buildings.h"
#include "view/guide/guide_system.h"

void LabLevelUpPanel::OnAwake() {
    LevelUpPanelBase::OnAwake();
    GoUpgradeBtn->onClick.Listen(*this, [this] { OnUpgradeBtnClicked(); });
}

void LabLevelUpPanel::OnInit() {
    if (uiAnim) uiAnim->PlayShowAnimation();
    const auto& town = GetMatch().Read<BuildingModel>();
    const int level = town.Data().headquarterLevel;
    const BuildingDao* hall = town.GetHeadquarter(LocalPlayer);
    const bool rests = hall && hall->building_state == BuildingStateType::BUILD_FINISHED;  // Nobody upgrades it yet.
    HeadquarterHints->SetActive(
        level <= 1 && rests && GetScope().Get<GuideSystem>().CanUpgradeBuilding() &&
        GetMatch().Read<LabController>().IsBuildingUnlocked(fmt::format("headquarter_{}", level + 1)));
}

void LabLevelUpPanel::OnUpgradeBtnClicked() {
    Close();
    const TileIndex headquarter = GetMatch().Read<MapController>().GetMapCenter();
    GetScope().Get<BuildingSelection>().Select(GetScope().Need<Buildings>().Find(headquarter));
}

bool LabLevelUpPanel::CheckCanConfirm() const { return GetMatch().Read<LevelUpModel>().IsAbleToUpgradeLevel(); }

bool LabLevelUpPanel::OnConfirmAction(int place) { return GetMatch().LevelUps().ChooseLabSelection(size_t(place)); }
