#pragma once

#include <string_view>

#include "engine/ui/core/rect_transform.h"

// The list of what has just happened in a match.
class MessageView : public Component {
public:
    static constexpr int NewsFor = 20;  // Match seconds after which even an unread message is removed.

    Ref<RectTransform> requests;  // While a request for resources is shown here, the messages move up.

    // Does nothing outside a match, while the match catches up, or while the list is full.
    static void ShowMessage(Scope& scope, std::string_view text);

    RECORD(MessageView, requests)

private:
    void Updated() override;

    float _raisedBy = 0;
};
