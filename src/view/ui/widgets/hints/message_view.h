#pragma once

#include <string_view>

#include "engine/ui/core/rect_transform.h"

// The list of what has just happened in a match.
class MessageView : public Component {
public:
    static constexpr int NewsFor = 20;  // Match seconds after which even an unread message is removed.

    Ref<RectTransform> requests;  // While there are requests of other players here, the list is above them.

    // Does nothing outside a match, or while the match catches up. Any scope works.
    static void ShowMessage(Scope& scope, std::string_view text);

    RECORD(MessageView, requests)

private:
    void Updated() override;

    float _raisedBy = 0;
};
