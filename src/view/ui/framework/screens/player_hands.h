#pragma once

#include "engine/object/component.h"
#include "engine/record/record.h"

// Tells whether the player of a match is busy with something, or about to be.
class PlayerHands : public Component {
public:
    // While this is true, nothing may open by itself, because it could catch the player's next tap. It is true while he
    // touches, types or builds, for some seconds after that, and while the mouse moves towards something.
    bool IsPlayerBusy() const;
    void ExpectBuilding();  // Call this when the player is about to take a building.

    // Whether a finger or the mouse button is down.
    bool IsFingerDown() const;

    RECORD(PlayerHands)

private:
    void Updated() override;

    double _lastTouch = -1000, _lastBuilding = -1000, _lastMouseMove = -1000, _mouseSetOut = -1000;
};
