#pragma once

#include "engine/object/component.h"

// Stands on a button that sends a verification code, and counts down until there can be another. It counts on when its
// screen is opened again.
class SendCodeButton : public Component {
    void Created() override;
    float SecondsLeft() const;
};
