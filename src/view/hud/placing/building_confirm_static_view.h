#pragma once

#include "view/hud/placing/building_confirm_buttons.h"

// The buttons that confirm a building's place or give it up, at the rim of the screen, where a thumb finds them, with a
// lesson's hint. It is added to the template "building_confirm_static_view", which serves walls as well.
class BuildingConfirmStaticView : public BuildingConfirmButtons {
private:
    void Created() override;
    void Destroyed() override;
};
