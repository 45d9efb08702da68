#pragma once

#include "engine/object/component.h"

// Not used by the game yet. Lets the view sway a little until the player steers it himself.
class CameraMovement : public Component {
private:
    void Started() override;
    void Destroyed() override;
};
