#pragma once

#include "engine/ui/controls/button.h"
#include "view/hud/placing/placing_events.h"

// Lets the player confirm the place of a new building or give it up. Where it cannot stand, the button says why. Base
// of the view over the building and of the one at the rim.
class BuildingConfirmButtons : public Component {
protected:
    void Bind(const Ref<Button>& confirm, const Ref<Button>& cancel);

private:
    void OnConfirm();
    void Refuse(const OnDisableConfirmBtnArg& refusal);

    Ref<Button> _confirm, _cancel;
};
