#pragma once

#include "engine/ui/text/label.h"

// Makes the label of its object tell how long the room server takes to answer, from green to red; else -1ms.
class RttText : public Component {
private:
    void Created() override { _text = GetObject().Get<Label>(); }
    void Updated() override;

    static Color ColorOf(int milliseconds);

    Ref<Label> _text;
};

// Says for as long as the line to the room is cut why the town stands still, and where the player has taken it.
class ConnectionNotice : public Component {
public:
    Ref<Object> notice;

    RECORD(ConnectionNotice, notice)

private:
    void Created() override;
    void Updated() override;

    bool _isLost = false;  // The match. Then there is nothing to wait for.
};
