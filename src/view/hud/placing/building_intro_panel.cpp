#include "view/hud/placing/building_intro_panel.h"

#include "view/ui/framework/screens/panel_system.h"

void BuildingIntroPanel::OnReturnBtnClick() {
    GetScope().Need<PanelSystem>().InstantiatePanelByKey("building_select_panel");
}
