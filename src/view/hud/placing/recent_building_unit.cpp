#include "view/hud/placing/recent_building_unit.h"

#include "sim/match/match_view.h"
#include "sim/units/soldiers/soldier_controller.h"
#include "view/hud/placing/building_menu.h"
#include "view/hud/placing/building_placement.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/descriptions.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/widgets/hints/hint_view.h"

void RecentBuildingUnit::Created() {
    GetObject().Get<Button>()->onClick.Listen(*this, [this] { OnClickBuilding(); });
}

void RecentBuildingUnit::SetBuildingConfig(const BuildingConfig& config) {
    _config = &config;
    const auto& match = GetScope().Need<MatchView>();
    const DefenceTowerDao* tower = match.Read<SoldierController>().GetDefenceTowerDaoByKey(config.key, LocalPlayer);
    const Descriptions descriptions(GetScope());
    LevelText->SetText(descriptions.GetLevelStarsByBuildingKey(config.key, tower) +
                       descriptions.GetProductionLinkInfoByBuildingKey(config.key, false));
    IconImage->SetSprite(GetScope().Need<PrefabManager>().GetBuildingIconSpriteIncludeFinal(config.key, tower));
    UpdateInfo();
}

bool RecentBuildingUnit::CanBuild(bool showReason) const {
    const std::string reason = GetScope().Get<BuildingMenu>().WhyNot(*_config);
    if (!reason.empty() && showReason) HintView::ShowHintText(GetScope(), reason);
    return reason.empty();
}

void RecentBuildingUnit::OnClickBuilding() {
    if (!_config || !CanBuild(true)) return;
    GetScope().Need<PanelSystem>().PopPanel();
    GetScope().Need<BuildingPlacement>().InitBuildingPlaceHolder(*_config);
}
