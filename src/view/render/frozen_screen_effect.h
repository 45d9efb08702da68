#pragma once

#include "engine/object/component.h"

// Fades the Image of its object in while the match is paused: frost at the rim of the screen. Not in a room.
class FrozenScreenEffect : public Component {
private:
    void Created() override;
    void OnPauseChanged(bool pause);
};
