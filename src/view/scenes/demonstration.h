#pragma once

#include "engine/object/component.h"
#include "sim/match/script.h"

// Until the player touches the screen, a script plays his match, and the view circles the town.
class Demonstration : public Component {
private:
    void Started() override;
    void Destroyed() override;

    Script _script;
};
