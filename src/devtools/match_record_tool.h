#pragma once

#include "engine/object/component.h"

// Copies the record of the match so far to the clipboard. `headless --replay` can play it.
class MatchRecordTool : public Component {
public:
    void Copy();

    HANDLERS(MatchRecordTool, Copy)
};
