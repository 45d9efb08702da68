#pragma once

#include "engine/object/object.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

// Opens the panel with the player's identity. Hidden while there is no identity check.
class RealNameInfoBtn : public Component {
public:
    Ref<Object> InfoBtn;
    Ref<Image> icon;
    Ref<Label> ResetTimeText;

    // With an empty text, the button shows a person instead of the clock and the time.
    void ShowTimeLeft(const std::string& text);
    void OnClick();

    RECORD(RealNameInfoBtn, InfoBtn, icon, ResetTimeText)
    HANDLERS(RealNameInfoBtn, OnClick)

private:
    void Updated() override;
    void RefleshTime();

    double _shownAt = -2;
};
