#pragma once

#include "engine/object/component.h"

// Keeps most of the HUD out of the way until the hall of a new town has been rebuilt.
class HudBeforeStart : public Component {
private:
    void Started() override;
};
