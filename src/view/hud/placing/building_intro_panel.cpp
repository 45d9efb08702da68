#include "view/hud/placing/building_intro_panel.h"

#include "sim/data/rows/building_rows.h"
#include "view/hud/placing/placing_events.h"
#include "view/ui/framework/screens/panel_system.h"

void BuildingIntroPanel::Init(const BuildingConfig& config) {
    buildingIntro->Init(&config);
    returnBtn->SetActive(config.building_type != BuildingTypeType::ATTACK);
}

void BuildingIntroPanel::OnReturnBtnClick() {
    Scope& scene = GetScope();
    scene.Need<EventBus>().Dispatch<ON_CANCEL_BUILD_BUILDING>();
    scene.Need<PanelSystem>().InstantiatePanelByKey("building_select_panel");
}
