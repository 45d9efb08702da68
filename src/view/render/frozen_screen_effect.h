#pragma once

#include "engine/object/component.h"

// Shows frost at the edge of the screen while the match is paused, except in a room.
class FrozenScreenEffect : public Component {
private:
    void Created() override;
    void OnPauseChanged(bool pause);
};
