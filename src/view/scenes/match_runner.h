#pragma once

#include "engine/object/component.h"

// Lets the match of its scene keep up with real time, and raises what it tells on the interface's bus. The scaled clock
// of the frame goes as fast as the match.
class MatchRunner : public Component {
private:
    void Updated() override;
    void Destroyed() override;
};
