#pragma once

#include "view/hud/placing/building_intro.h"
#include "view/ui/framework/screens/panel_base.h"

// Describes the building that the player is placing, and leads back to the list.
class BuildingIntroPanel : public PanelBase {
public:
    Ref<BuildingIntro> buildingIntro;
    Ref<Object> returnBtn;  // Hidden for towers: they are not on the list.

    void Init(const BuildingConfig& config);
    void OnReturnBtnClick();

    RECORD_OF_BASE(BuildingIntroPanel, PanelBase, buildingIntro, returnBtn)
    HANDLERS(BuildingIntroPanel, OnReturnBtnClick)
};
