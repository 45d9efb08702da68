#pragma once

#include "engine/object/component.h"
#include "sim/script/script.h"

// Plays the match by a script instead of the player, and shows the attacks on the town.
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
