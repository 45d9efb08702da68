#pragma once

#include "engine/object/component.h"
#include "sim/script/script.h"

// Plays the match by a script instead of the player. A touch ends the script if DemonstrationScript::endsAtTouch is
// set. The camera swings around the town and moves to attacks on it, until a touch, the wheel or a key stops these
// moves.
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
