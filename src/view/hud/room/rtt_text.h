#pragma once

#include "engine/ui/text/label.h"

// Shows how long the room server takes to answer; -1ms if that is unknown.
class RttText : public Component {
private:
    void Created() override { _text = GetObject().Get<Label>(); }
    void Updated() override;

    static Color ColorOf(int milliseconds);

    Ref<Label> _text;
};

// Tells that the connection to the room is lost, or that the match continues on another device.
class ConnectionNotice : public Component {
public:
    Ref<Object> notice;

    RECORD(ConnectionNotice, notice)

private:
    void Created() override;
    void Updated() override;

    bool _isLost = false;  // The server no longer has the player in the match.
};
