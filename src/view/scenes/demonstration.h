#pragma once

#include "engine/object/component.h"
#include "sim/script/script.h"

// Until the player touches the screen, a script plays his match, and the view moves around the town and to where it
// is attacked. The wheel and the keys take only the view from it.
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
    double _staysUntil = 0;  // Where the last fight was.
};
