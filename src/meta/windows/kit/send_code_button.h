#pragma once

#include "engine/object/component.h"

// Counts down on a button until the next verification code can be sent.
class SendCodeButton : public Component {
    void Created() override;
    float SecondsLeft() const;
};
