#pragma once

#include "engine/object/object.h"
#include "engine/ui/text/label.h"

// Opens the panel with the player's identity, and tells a minor how long he may still play. It is there only where
// players are asked who they are.
class RealNameInfoBtn : public Component {
public:
    Ref<Object> InfoBtn;
    Ref<Label> ResetTimeText;

    void OnClick();

    RECORD(RealNameInfoBtn, InfoBtn, ResetTimeText)
    HANDLERS(RealNameInfoBtn, OnClick)

private:
    void Updated() override;
    void RefleshTime();

    double _shownAt = -2;
};
