#pragma once

#include "engine/ui/text/label.h"

// Shows in its object's label how long the room server takes to answer, from green to red; -1ms if that is unknown.
class RttText : public Component {
private:
    void Created() override { _text = GetObject().Get<Label>(); }
    void Updated() override;

    static Color ColorOf(int milliseconds);

    Ref<Label> _text;
};

// Tells why the town stands still while the connection to the room is lost, or that the match was moved to another
// device.
class ConnectionNotice : public Component {
public:
    Ref<Object> notice;

    RECORD(ConnectionNotice, notice)

private:
    void Created() override;
    void Updated() override;

    bool _isLost = false;  // The match is lost, so there is nothing to wait for.
};
