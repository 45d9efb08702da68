#pragma once

#include <string_view>

#include "engine/ui/core/rect_transform.h"

// The list of what has just happened in a match. The layout of its object arranges the entries.
class MessageView : public Component {
public:
    static constexpr int NewsFor = 20;  // So many seconds of the match later nobody needs to hear of it.

    Ref<RectTransform> requests;  // While another player asks for something there, the list stands above that.

    // Nothing outside a match, or while missed frames are caught up. Any scope will do.
    static void ShowMessage(Scope& scope, std::string_view text);

    RECORD(MessageView, requests)

private:
    void Updated() override;

    float _raisedBy = 0;
};
