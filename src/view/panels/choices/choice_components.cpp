#include "engine/template/register_all.h"
#include "view/panels/choices/army_tabs.h"
#include "view/panels/choices/lab_level_up_panel.h"
#include "view/panels/choices/level_up_panel_animation.h"
#include "view/panels/choices/level_up_tab_animation.h"
#include "view/panels/choices/production_link_buildings.h"
#include "view/panels/choices/soldier_level_up_panel.h"
#include "view/panels/choices/town_tabs.h"
#include "view/view_components.h"

void RegisterChoiceComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<LabLevelUpPanel, LevelUpPanelAnimation, LevelUpTabAnimation, ProductionLinkBuildingItem,
                ProductionLinkBuildingsView, SoldierLevelUpPanel, LevelUpTabAddBuildingCount, LevelUpTabAddDefenceTower,
                LevelUpTabAddHeroBuff, LevelUpTabAddSoldierGroup, LevelUpTabLab, LevelUpTabResources,
                LevelUpTabUpgradeDefenceTower, LevelUpTabUpgradeSoldierGroup>(components, handlers);
}
