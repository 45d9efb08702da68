#pragma once

#include "sim/math/vectord.h"
#include "view/hud/building/building_info_attack_content.h"
#include "view/hud/building/building_info_production_content.h"
#include "view/ui/framework/screens/panel_base.h"

// Describes one building. Parts that do not apply to it are hidden.
class BuildingInfoPanel : public PanelBase {
public:
    Ref<Label> titleText, LevelText;
    Ref<Label> buildingProgressText, buildingIntroText, buildingRoastText, hpText;
    Ref<BuildingInfoProductionContent> production;
    Ref<BuildingInfoAttackContent> attack;
    float updateInterval = 1;  // Real seconds.

    void InitByBuildingDao(TileIndex building);

    RECORD_OF_BASE(BuildingInfoPanel, PanelBase, titleText, LevelText, buildingProgressText, buildingIntroText,
                   buildingRoastText, hpText, production, attack, updateInterval)

private:
    void UpdateAllContents();
    std::string ProgressOf(const BuildingDao& building) const;

    TileIndex _building;
};
