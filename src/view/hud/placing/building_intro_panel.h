#pragma once

#include "view/hud/placing/building_intro.h"
#include "view/ui/framework/screens/panel_base.h"

// Describes the building that the player is placing, and leads back to the list.
class BuildingIntroPanel : public PanelBase {
public:
    Ref<BuildingIntro> buildingIntro;

    void Init(const BuildingConfig& config) { buildingIntro->Init(&config); }
    void OnReturnBtnClick();

    RECORD_OF_BASE(BuildingIntroPanel, PanelBase, buildingIntro)
    HANDLERS(BuildingIntroPanel, OnReturnBtnClick)
};
