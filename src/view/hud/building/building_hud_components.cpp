#include "view/hud/building/building_hud_components.h"

#include "engine/template/component_types.h"
#include "view/hud/building/btn_selection_view.h"
#include "view/hud/building/buff_point_view.h"
#include "view/hud/building/building_bars.h"
#include "view/hud/building/building_head_holder.h"
#include "view/hud/building/building_info_panel.h"
#include "view/hud/building/building_issue_icon.h"
#include "view/hud/building/building_operation_view.h"
#include "view/hud/building/building_upgrade_marks.h"
#include "view/hud/building/lab_item_button.h"
#include "view/hud/building/selected_building.h"
#include "view/hud/building/ui_building_name.h"
#include "view/hud/building/ui_lab_item.h"

void RegisterBuildingHud(ComponentTypes& components, Handlers& handlers) {
    components.Register<BtnSelectionView>("BtnSelectionView");
    components.Register<BuffPointView>("BuffPointView");
    components.Register<BuildingHeadHolder>("BuildingHeadHolder");
    components.Register<BuildingInfoAttackContent>("BuildingInfoAttackContent");
    components.Register<BuildingInfoPanel>("BuildingInfoPanel");
    components.Register<BuildingInfoProductionContent>("BuildingInfoProductionContent");
    components.Register<BuildingIssueIcon>("BuildingIssueIcon");
    components.Register<BuildingModifyView>("BuildingModifyView");
    components.Register<BuildingOperationView>("BuildingOperationView");
    components.Register<BuildingRebuildView>("BuildingRebuildView");
    components.Register<BuildingResourceItem>("BuildingResourceItem");
    components.Register<GameBuffDescription>("GameBuffDescription");
    components.Register<LabItemButton>("LabItemButton");
    components.Register<UIBuildingName>("UIBuildingName");
    components.Register<UIBuildingOperationResource>("UIBuildingOperationResource");
    components.Register<UILabItem>("UILabItem");

    handlers.Register("Confirm", &BuildingModifyView::Confirm);
    handlers.Register("DoUpgrade", &BuildingIssueIcon::DoUpgrade);
    handlers.Register("OnRebuildBtnClicked", &BuildingRebuildView::OnRebuildBtnClicked);
    using View = BuildingOperationView;
    handlers.Register("OnInfoBtnClicked", &View::OnInfoBtnClicked);
    handlers.Register("OnUpgradeBtnClicked", &View::OnUpgradeBtnClicked);
    handlers.Register("OnUpgradeAllBtnClicked", &View::OnUpgradeAllBtnClicked);
    handlers.Register("OnRemoveBtnClicked", &View::OnRemoveBtnClicked);
    handlers.Register("OnRemoveAllBtnClicked", &View::OnRemoveAllBtnClicked);
    handlers.Register("OnRepairBtnClicked", &View::OnRepairBtnClicked);
    handlers.Register("OnRepairAllBtnClicked", &View::OnRepairAllBtnClicked);
    handlers.Register("OnPriorityBtnClicked", &View::OnPriorityBtnClicked);
    handlers.Register("OnCrazyBtnClicked", &View::OnCrazyBtnClicked);
    handlers.Register("OnCancelBtnClick", &View::OnCancelBtnClick);
}

void ShowBuildingHud(Object& root) {
    Scope& scene = root.GetScope();
    root.Add<BuildingBars>(scene);
    root.Add<BuildingUpgradeMarks>(scene);
    scene.Make<SelectedBuilding>(scene);
}
