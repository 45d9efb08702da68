#pragma once

#include "engine/object/object.h"
#include "engine/ui/text/label.h"

// Tells a minor how long he may still play, and opens the panel with the rest. It is there only where players are
// asked who they are, and not for adults.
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
