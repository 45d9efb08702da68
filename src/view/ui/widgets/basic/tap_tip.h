#pragma once

#include "engine/object/component.h"

// Explains the thing on whose button it stands.
class TapTip : public Component {
public:
    std::string text;  // Its key.

    RECORD(TapTip, text)

private:
    void Created() override;
};
