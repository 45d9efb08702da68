#pragma once

#include "engine/ui/controls/button.h"
#include "view/hud/placing/placing_events.h"

class BuildingConfirmButtons : public Component {
protected:
    void Bind(const Ref<Button>& confirm, const Ref<Button>& cancel);

private:
    void OnConfirm();
    void Refuse(const OnDisableConfirmBtnArg& refusal);

    Ref<Button> _confirm, _cancel;
};
