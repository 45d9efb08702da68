#include "view/hud/building/building_hud_components.h"

#include "engine/template/register_all.h"
#include "view/hud/building/btn_selection_view.h"
#include "view/hud/building/buff_point_view.h"
#include "view/hud/building/building_bars.h"
#include "view/hud/building/building_head_follower.h"
#include "view/hud/building/building_head_holder.h"
#include "view/hud/building/building_info_panel.h"
#include "view/hud/building/building_issue_icon.h"
#include "view/hud/building/building_operation_view.h"
#include "view/hud/building/building_upgrade_marks.h"
#include "view/hud/building/lab_item_button.h"
#include "view/hud/building/selected_building.h"
#include "view/hud/building/ui_building_name.h"
#include "view/hud/building/ui_lab_item.h"
#include "view/view_components.h"

void RegisterBuildingHud(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<BtnSelectionView, BuffPointView, BuildingHeadFollower, BuildingHeadHolder, BuildingInfoAttackContent,
                BuildingInfoPanel, BuildingInfoProductionContent, BuildingIssueIcon, BuildingModifyView,
                BuildingOperationView, BuildingRebuildView, BuildingResourceItem, GameBuffDescription, LabItemButton,
                UIBuildingName, UIBuildingOperationResource, UILabItem>(components, handlers);
}

void ShowBuildingHud(Object& root) {
    Scope& scene = root.GetScope();
    root.Add<BuildingBars>(scene);
    root.Add<BuildingUpgradeMarks>(scene);
    scene.Make<SelectedBuilding>(scene);
}
