#pragma once

#include <string_view>

#include "engine/object/component.h"

// The list of what has just happened in a match. The layout of its object arranges the entries.
class MessageView : public Component {
public:
    // Nothing outside a match, or while missed frames are caught up. Any scope will do.
    static void ShowMessage(Scope& scope, std::string_view text);
};
