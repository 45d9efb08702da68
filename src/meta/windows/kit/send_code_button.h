#pragma once

#include "engine/object/component.h"

// On a button that sends a verification code: counts down until the next one can be sent, even if its screen is closed
// and opened again.
class SendCodeButton : public Component {
    void Created() override;
    float SecondsLeft() const;
};
