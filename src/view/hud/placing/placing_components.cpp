#include "view/hud/placing/placing_components.h"

#include "engine/template/component_types.h"
#include "view/hud/placing/building_confirm_view.h"
#include "view/hud/placing/building_intro_panel.h"
#include "view/hud/placing/building_place_holder.h"
#include "view/hud/placing/building_select_panel.h"
#include "view/hud/placing/guide_cover_area.h"
#include "view/hud/placing/recent_building_unit.h"
#include "view/hud/placing/wall_confirm_view.h"

void RegisterPlacingComponents(ComponentTypes& components, Handlers& handlers) {
    components.Register<BuildingConfirmView>("BuildingConfirmView");
    components.Register<BuildingFailedView>("BuildingFailedView");
    components.Register<BuildingIntro>("BuildingIntro");
    components.Register<BuildingIntroItem>("BuildingIntroItem");
    components.Register<BuildingIntroPanel>("BuildingIntroPanel");
    components.Register<BuildingNeedsItem>("BuildingNeedsItem");
    components.Register<BuildingNeedsUnit>("BuildingNeedsUnit");
    components.Register<BuildingPlaceHolder>("BuildingPlaceHolder");
    components.Register<BuildingSelectPanel>("BuildingSelectPanel");
    components.Register<GuideCoverArea>("GuideCoverArea");
    components.Register<RecentBuildingUnit>("RecentBuildingUnit");
    components.Register<WallConfirmView>("WallConfirmView");
    components.Register<WallPlaceHolder>("WallPlaceHolder");
    handlers.Register("OnCloseBtnClick", &BuildingSelectPanel::OnCloseBtnClick);
    handlers.Register("OnReturnBtnClick", &BuildingIntroPanel::OnReturnBtnClick);
    handlers.Register("OnStartBuildingBtnClick", &BuildingSelectPanel::OnStartBuildingBtnClick);
}
