#pragma once

#include "engine/object/component.h"

class TapTip : public Component {
public:
    std::string text;  // The key of the tip's text.

    RECORD(TapTip, text)

private:
    void Created() override;
};
