#pragma once

#include "view/hud/placing/building_confirm_buttons.h"

// The buttons at the screen's edge that confirm or cancel a building's place.
class BuildingConfirmStaticView : public BuildingConfirmButtons {
private:
    void Created() override;
    void Destroyed() override;
};
