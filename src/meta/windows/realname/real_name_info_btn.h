#pragma once

#include "engine/object/object.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

// Opens the panel with the player's identity, and tells a minor how long he may still play. It is there only where
// players are asked who they are.
class RealNameInfoBtn : public Component {
public:
    Ref<Object> InfoBtn;
    Ref<Image> icon;
    Ref<Label> ResetTimeText;

    // Empty for a player whose time has no limit, or is not known. The button then shows a person in place of a clock.
    void ShowTimeLeft(const std::string& text);
    void OnClick();

    RECORD(RealNameInfoBtn, InfoBtn, icon, ResetTimeText)
    HANDLERS(RealNameInfoBtn, OnClick)

private:
    void Updated() override;
    void RefleshTime();

    double _shownAt = -2;
};
