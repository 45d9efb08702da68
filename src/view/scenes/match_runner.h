#pragma once

#include "engine/object/component.h"

// Lets the match of its scene keep up with real time, and raises what it tells on the interface's bus.
class MatchRunner : public Component {
private:
    void Updated() override;
};
