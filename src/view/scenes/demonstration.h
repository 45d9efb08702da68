#pragma once

#include "engine/object/component.h"
#include "sim/script/script.h"

// A script plays the player's match until he touches the screen. Meanwhile the camera circles the town and moves to
// attacks on it. The wheel and the keys stop only the camera.
class Demonstration : public Component {
public:
    const Script& GetScript() const { return _script; }

private:
    void Started() override;
    void Updated() override;
    void Destroyed() override;
    void ShowTown();

    Script _script;
    bool _steersView = true;
    double _staysUntil = 0;  // Until then, the camera stays where the last fight was.
};
