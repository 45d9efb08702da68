#pragma once

#include "engine/object/component.h"

// Copies the record of the match so far, which `headless --replay` can play.
class MatchRecordTool : public Component {
public:
    void Copy();

    HANDLERS(MatchRecordTool, Copy)
};
