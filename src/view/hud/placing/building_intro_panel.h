#pragma once

#include "view/hud/placing/building_intro.h"
#include "view/ui/framework/screens/panel_base.h"

// Describes the building that the player is placing, and leads back to the list.
class BuildingIntroPanel : public PanelBase {
public:
    Ref<BuildingIntro> buildingIntro;
    Ref<Object> returnBtn;  // Leads back to the list of buildings. Hidden for towers, which are not on it.

    void Init(const BuildingConfig& config);
    void OnReturnBtnClick();

    RECORD_OF_BASE(BuildingIntroPanel, PanelBase, buildingIntro, returnBtn)
    HANDLERS(BuildingIntroPanel, OnReturnBtnClick)
};
