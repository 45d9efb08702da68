#include "engine/template/register_all.h"
#include "view/hud/placing/building_confirm_view.h"
#include "view/hud/placing/building_intro_panel.h"
#include "view/hud/placing/building_place_holder.h"
#include "view/hud/placing/building_select_panel.h"
#include "view/hud/placing/guide_cover_area.h"
#include "view/hud/placing/recent_building_unit.h"
#include "view/hud/placing/wall_confirm_view.h"
#include "view/hud/placing/wall_price.h"
#include "view/view_components.h"

void RegisterPlacingComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<BuildingConfirmFollower, BuildingConfirmView, BuildingFailedView, BuildingIntro, BuildingIntroItem,
                BuildingIntroPanel, BuildingNeedsItem, BuildingNeedsUnit, BuildingPlaceHolder, BuildingSelectPanel,
                GuideCoverArea, RecentBuildingUnit, WallConfirmView, WallPlaceHolder, WallPrice>(components, handlers);
}
