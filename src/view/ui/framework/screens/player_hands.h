#pragma once

#include "engine/object/component.h"
#include "engine/record/record.h"

// Watches what the player of a match has in hand, or is about to take.
class PlayerHands : public Component {
public:
    // While the player has a finger down, types, builds, has just done something, or moves the mouse to where he will
    // press, nothing may open by itself: it would take what he is about to do. He also gets time to answer, and to take
    // the next building. A mouse that never rests holds up nothing.
    bool IsPlayerBusy() const;
    void ExpectBuilding();  // The player has just asked how to take one.

    // The mouse counts, too. It may hold a card, a building or the map.
    bool IsFingerDown() const;

    RECORD(PlayerHands)

private:
    void Updated() override;

    double _lastTouch = -1000, _lastBuilding = -1000, _lastMouseMove = -1000, _mouseSetOut = -1000;
};
