#pragma once

#include "engine/object/component.h"

// Copies the record of the match up to now, which `headless --replay` plays again.
class MatchRecordTool : public Component {
public:
    void Copy();

    HANDLERS(MatchRecordTool, Copy)
};
