#pragma once

#include "engine/object/component.h"
#include "engine/record/record.h"

// Tells whether the player of a match is busy with something, or about to be.
class PlayerHands : public Component {
public:
    // A panel that opens by itself should wait while this is true, or it could catch the player's next tap.
    bool IsPlayerBusy() const;
    void ExpectBuilding();  // Call this when the player is about to place a building.

    // Whether a finger or the mouse button is down.
    bool IsFingerDown() const;

    RECORD(PlayerHands)

private:
    void Updated() override;

    double _lastTouch = -1000, _lastBuilding = -1000, _lastMouseMove = -1000, _mouseSetOut = -1000;
};
