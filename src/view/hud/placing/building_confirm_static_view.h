#pragma once

#include "view/hud/placing/building_confirm_buttons.h"

// The buttons that confirm or cancel a building's place, at the screen's edge, where a thumb finds them, with a
// lesson's hint. Added to the template "building_confirm_static_view", which serves walls as well.
class BuildingConfirmStaticView : public BuildingConfirmButtons {
private:
    void Created() override;
    void Destroyed() override;
};
