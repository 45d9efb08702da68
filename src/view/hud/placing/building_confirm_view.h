#pragma once

#include "view/hud/placing/building_confirm_buttons.h"
#include "view/hud/placing/building_failed_view.h"

// Hangs over a building that is being placed, with its buttons and all that speaks against the place.
class BuildingConfirmView : public BuildingConfirmButtons {
public:
    Ref<Button> ConfirmButton, CancelBtn;
    Ref<BuildingFailedView> failedView;

    RECORD(BuildingConfirmView, ConfirmButton, CancelBtn, failedView)

private:
    void Created() override;
    void Destroyed() override;
};
