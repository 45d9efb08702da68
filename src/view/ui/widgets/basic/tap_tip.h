#pragma once

#include "engine/object/component.h"

// Shows a tip when its object's button is tapped.
class TapTip : public Component {
public:
    std::string text;  // The key of the tip's text.

    RECORD(TapTip, text)

private:
    void Created() override;
};
