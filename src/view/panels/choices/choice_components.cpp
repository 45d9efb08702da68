#include "view/panels/choices/choice_components.h"

#include "engine/template/component_types.h"
#include "view/panels/choices/army_tabs.h"
#include "view/panels/choices/lab_level_up_panel.h"
#include "view/panels/choices/level_up_panel_animation.h"
#include "view/panels/choices/level_up_tab_animation.h"
#include "view/panels/choices/production_link_buildings.h"
#include "view/panels/choices/soldier_level_up_panel.h"
#include "view/panels/choices/town_tabs.h"

void RegisterChoiceComponents(ComponentTypes& components) {
    components.Register<LabLevelUpPanel>("LabLevelUpPanel");
    components.Register<LevelUpPanelAnimation>("LevelUpPanelAnimation");
    components.Register<LevelUpTabAnimation>("LevelUpTabAnimation");
    components.Register<ProductionLinkBuildingItem>("ProductionLinkBuildingItem");
    components.Register<ProductionLinkBuildingsView>("ProductionLinkBuildingsView");
    components.Register<SoldierLevelUpPanel>("SoldierLevelUpPanel");

    components.Register<LevelUpTabAddBuildingCount>("LevelUpTabAddBuildingCount");
    components.Register<LevelUpTabAddDefenceTower>("LevelUpTabAddDefenceTower");
    components.Register<LevelUpTabAddHeroBuff>("LevelUpTabAddHeroBuff");
    components.Register<LevelUpTabAddSoldierGroup>("LevelUpTabAddSoldierGroup");
    components.Register<LevelUpTabLab>("LevelUpTabLab");
    components.Register<LevelUpTabResources>("LevelUpTabResources");
    components.Register<LevelUpTabUpgradeDefenceTower>("LevelUpTabUpgradeDefenceTower");
    components.Register<LevelUpTabUpgradeSoldierGroup>("LevelUpTabUpgradeSoldierGroup");
}
