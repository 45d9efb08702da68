#pragma once

#include "engine/object/component.h"

// Lets the devices of the match compare what they have of it. The match then tells the outcome, and its record goes to
// the clipboard.
class FrameComparisonTool : public Component {
public:
    void Compare();

    HANDLERS(FrameComparisonTool, Compare)
};
